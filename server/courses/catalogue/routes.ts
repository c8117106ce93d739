import { joinRoutes } from '@server/base/joinRoutes'
import { routes as browsing } from './browsing'
import './receiptReading'
import { routes as selling } from './selling'

export const routes = joinRoutes(browsing, selling)
