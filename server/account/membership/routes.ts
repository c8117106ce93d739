import { type Account, needUser } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import { getCoins } from '@server/payments/coins'
import { Hono } from 'hono'
import { memberAgreement } from './agreement'
import { listEntitlements } from './entitlements'
import { describePlans } from './plans'
import { describeMembership, listTerms } from './terms'

export const routes = new Hono()

routes.get('/member/plans', (c) => c.json(success(describePlans())))
routes.get('/member/status', (c) => c.json(success(describeMembership(needUser(c)))))
routes.get('/member/purchases', (c) => c.json(success(cutPage(c, listTerms(needUser(c).id)))))
routes.get('/system/legal/member', (c) => c.json(success(memberAgreement)))
routes.get('/entitlements/me', (c) => c.json(success({ items: listEntitlements(needUser(c)) })))

const describeWithCoins = (user: Account) => ({ ...describeMembership(user), balance: getCoins(user.id) })

// Only guests ask the test ledger, and their token is of that ledger.
for (const place of ['/member/coin', '/member/coin/sandbox']) {
  routes.get(`${place}/status`, (c) => c.json(success(describeWithCoins(needUser(c)))))

  /** Memberships are no longer sold for coins: what a device still waits for has never been charged. */
  routes.get(`${place}/purchases/:key`, (c) => {
    needUser(c)
    return c.json(success({ id: c.req.param('key'), status: 'EXPIRED_NOT_PURCHASED', amountCoin: 0 }))
  })
}
