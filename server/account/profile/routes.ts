export { routes } from './summary'
