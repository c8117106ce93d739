export { routes } from './feeds'
