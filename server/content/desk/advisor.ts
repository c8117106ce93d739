import { hasRole, needUser } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { keep } from '@server/base/records'
import { Hono } from 'hono'

export interface Insight {
  /** The same for as long as it speaks of the same thing: what is dismissed stays away. */
  id: string
  severity: 'INFO' | 'WARN' | 'CRITICAL'
  content: string
  actions: { label: string; type: 'NAVIGATE'; target: string }[]
}

const advisors = new Map<string, (userId: string) => Insight[]>()

/** An area with a desk says what somebody of its role should look at, from their own records. */
export function addAdvisor(roleType: string, advise: (userId: string) => Insight[]): void {
  advisors.set(roleType, advise)
}

/** By person and insight. */
const statuses = keep(() => new Map<string, string>())

export const routes = new Hono()

routes.get('/advisor/insights', (c) => {
  const [user, roleType = ''] = [needUser(c), c.req.query('roleType')]
  const insights = ((hasRole(user, roleType) && advisors.get(roleType)?.(user.id)) || [])
    .map((insight) => ({ ...insight, status: statuses.records.get(`${user.id} ${insight.id}`) ?? 'OPEN' }))
    .filter(({ status }) => status !== 'DISMISSED')
  return c.json(success({ insights }))
})

for (const [step, status] of Object.entries({ read: 'READ', act: 'ACTED', dismiss: 'DISMISSED' }))
  routes.post(`/advisor/insights/:id/${step}`, (c) => {
    const key = `${needUser(c).id} ${c.req.param('id')}`
    if (statuses.records.get(key) !== 'DISMISSED') statuses.records.set(key, status)
    return c.json(success())
  })
