import { joinRoutes } from '@server/base/joinRoutes'
import { routes as library } from './library'
import { routes as practice } from './practice'
import { routes as submissions } from './submissions'

export const routes = joinRoutes(library, practice, submissions)
