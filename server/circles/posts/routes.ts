import { joinRoutes } from '@server/base/joinRoutes'
import { routes as creationAids } from './aids/creationAids'
import { routes as publishAids } from './aids/publishAids'
import { routes as posts } from './postRoutes'
import { routes as readArticles } from './readArticles'
import { routes as writeArticles } from './writeArticles'

export const routes = joinRoutes(posts, readArticles, writeArticles, creationAids, publishAids)
