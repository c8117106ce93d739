export { routes } from './joinRequests'
