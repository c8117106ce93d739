import { joinRoutes } from '@server/base/joinRoutes'
import './advice'
import { routes as certifications } from './certifications'
import { routes as identity } from './identity'
import { routes as priceReference } from './priceReference'
import { routes as profiles } from './profiles'
import { routes as publishing } from './publishing'

export const routes = joinRoutes(certifications, identity, priceReference, profiles, publishing)
