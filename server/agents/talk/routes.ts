import './selling'

export { routes } from './bots'
