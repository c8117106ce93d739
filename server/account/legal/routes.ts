import { joinRoutes } from '@server/base/joinRoutes'
import { routes as contents } from './contents'
import { routes as documents } from './documents'

export const routes = joinRoutes(documents, contents)
