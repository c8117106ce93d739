export { routes } from './selling'
