import { joinRoutes } from '@server/base/joinRoutes'
import { routes as homework } from './homework'
import './lessonSource'
import { routes as lessons } from './lessons'
import { routes as media } from './media'
import { routes as study } from './study'

export const routes = joinRoutes(lessons, media, study, homework)
