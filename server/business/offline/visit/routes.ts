import { joinRoutes } from '@server/base/joinRoutes'
import { routes as booking } from './booking'
import { routes as courseSeats } from './courseSeats'
import { routes as directory } from './directory'
import { routes as eventSeats } from './eventSeats'
import { routes as reviews } from './reviews'

export const routes = joinRoutes(directory, courseSeats, reviews, eventSeats, booking)
