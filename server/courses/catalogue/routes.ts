import { joinRoutes } from '@server/base/joinRoutes'
import { routes as assistant } from './assistant'
import { routes as browsing } from './browsing'
import { routes as questions } from './questions'
import { routes as reviews } from './reviews'
import './receiptReading'
import { routes as selling } from './selling'

export const routes = joinRoutes(assistant, browsing, questions, reviews, selling)
