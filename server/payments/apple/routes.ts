import { joinRoutes } from '@server/base/joinRoutes'
import { routes as accountLinks } from './accountLinks'
import { routes as appStore } from './appStore'
import { routes as buyers } from './buyers'
import { routes as coins } from './coins'
import { routes as direct } from './direct'
import { routes as purchases } from './purchases'
import { routes as recovery } from './recovery'
import { routes as sandboxUse } from './sandboxUse'

/** Buying on an iPhone, with an account or without one. */
export const routes = joinRoutes(
  accountLinks,
  appStore,
  buyers,
  coins,
  direct,
  purchases,
  recovery,
  sandboxUse,
)
