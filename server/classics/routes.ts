import { joinRoutes } from '@server/base/joinRoutes'
import { routes as aids } from './aids'
import './bookTalk'
import { routes as companion } from './companion'
import { routes as groups } from './groups'
import { routes as library } from './library'
import { routes as margins } from './margins'
import { routes as shelf } from './shelf'
import { routes as speech } from './speech'

export const routes = joinRoutes(library, shelf, margins, aids, companion, speech, groups)
