import { joinRoutes } from '@server/base/joinRoutes'
import { routes as blocks } from './blocks'
import { routes as dataExport } from './dataExport'
import { routes as deletion } from './deletion'
import { routes as paymentPassword } from './paymentPassword'
import { routes as preferences } from './preferences'
import { routes as waysIn } from './waysIn'

export const routes = joinRoutes(waysIn, paymentPassword, preferences, blocks, dataExport, deletion)
