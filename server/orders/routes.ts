import { joinRoutes } from '@server/base/joinRoutes'
import { routes as addresses } from './addresses'
import { routes as afterSales } from './afterSales/afterSaleRoutes'
import { routes as supportDesk } from './afterSales/supportDesk'
import { routes as invoices } from './invoices/invoices'
import { routes as orders } from './orderRoutes'
import { routes as reviews } from './reviews'

export const routes = joinRoutes(addresses, afterSales, invoices, orders, reviews, supportDesk)
