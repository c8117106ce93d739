import { joinRoutes } from '@server/base/joinRoutes'
import { Hono } from 'hono'
import { routes as devices } from './devices'
import { routes as membership } from './membership'
import { routes as rooms } from './rooms'
import { routes as selling } from './selling'
import { endOverdueSessions, routes as sessions } from './sessions'

const upkeep = new Hono().use('/voice/*', (_, next) => {
  endOverdueSessions()
  return next()
})

export const routes = joinRoutes(upkeep, sessions, selling, membership, devices, rooms)
