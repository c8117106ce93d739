export { routes } from './bots'
