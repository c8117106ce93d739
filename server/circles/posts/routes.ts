import { joinRoutes } from '@server/base/joinRoutes'
import { routes as posts } from './postRoutes'
import { routes as readArticles } from './readArticles'
import { routes as writeArticles } from './writeArticles'

export const routes = joinRoutes(posts, readArticles, writeArticles)
