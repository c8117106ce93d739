import { Hono } from 'hono'
import { accountLinks } from './accountLinks'
import { appStoreRoutes } from './appStore'
import { buyers } from './buyers'
import { appleCoins } from './coins'
import { direct } from './direct'
import { purchaseRoutes } from './purchases'
import { recovery } from './recovery'
import { sandboxUse } from './sandboxUse'

/** Buying on an iPhone, with an account or without one. */
export const apple = new Hono()

for (const routes of [
  accountLinks,
  appStoreRoutes,
  appleCoins,
  buyers,
  direct,
  purchaseRoutes,
  recovery,
  sandboxUse,
])
  apple.route('/', routes)
