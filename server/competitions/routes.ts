import { joinRoutes } from '@server/base/joinRoutes'
import { routes as arena } from './arena'
import { routes as desk } from './desk'
import { routes as enrolment } from './enrolment'
import { routes as passes } from './passes'
import { routes as results } from './results'
import { routes as sitting } from './sitting'

export const routes = joinRoutes(enrolment, sitting, results, passes, arena, desk)
