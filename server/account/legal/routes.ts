export { routes } from './documents'
