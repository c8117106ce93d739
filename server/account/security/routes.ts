export { routes } from './paymentPassword'
