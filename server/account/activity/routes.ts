export { routes } from './notifications'
