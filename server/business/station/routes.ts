import { joinRoutes } from '@server/base/joinRoutes'
import { routes as chartAccount } from './chartAccount'
import { routes as enrolment } from './enrolment'
import { routes as pinning } from './pinning'
import { routes as storefront } from './storefront'
import { routes as trade } from './trade'

export const routes = joinRoutes(chartAccount, enrolment, pinning, storefront, trade)
