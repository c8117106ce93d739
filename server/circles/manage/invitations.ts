import { describePerson } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { readBody, readWhole } from '@server/base/readBody'
import { daysAgo } from '@server/base/records'
import { needCircle } from '@server/circles/browse/circles'
import { type InviteCode, inviteCodes } from '@server/circles/browse/inviteCodes'
import { type Context, Hono } from 'hono'
import { needOfficer } from './access'

/** Without those that are taken for one another when read aloud or copied by hand. */
const letters = 'ABCDEFGHJKMNPQRSTUVWXYZ23456789'

function makeCode(): string {
  const code = Array.from(
    crypto.getRandomValues(new Uint8Array(8)),
    (byte) => letters[byte % letters.length],
  ).join('')
  return inviteCodes.records.some((one) => one.code === code) ? makeCode() : code
}

/** The newest first. */
function listCodes(c: Context) {
  const { circleId } = needOfficer(c, 'member.invite')
  return inviteCodes.records.filter((one) => one.circleId === circleId)
}

const describeCode = ({ uses, ...code }: InviteCode) => ({ ...code, useCount: uses.length })

export const routes = new Hono()

routes.get('/circles/:id/invite-codes', (c) => c.json(success(listCodes(c).map(describeCode))))

routes.get('/circles/:id/invitation-stats', (c) => {
  const records = listCodes(c)
    .flatMap(({ id, uses }) =>
      uses.map(({ userId, joinedAt }, place) => ({
        id: `${id}-${place}`,
        invitee: describePerson(userId),
        joinedAt,
      })),
    )
    .sort((one, other) => other.joinedAt.localeCompare(one.joinedAt))
  return c.json(success({ total: records.length, records }))
})

routes.post('/circles/:id/invite-code', async (c) => {
  const { circleId } = needOfficer(c, 'member.invite')
  if (needCircle(circleId).type !== 'FREE') throw new Refusal('付费圈子不使用邀请码，请分享圈子介绍页')
  const maxUses = readWhole((await readBody(c)).maxUses ?? 0, 0, 10_000)
  if (maxUses === undefined) throw new Refusal('使用次数无效')
  const made = {
    id: crypto.randomUUID(),
    circleId,
    code: makeCode(),
    maxUses,
    uses: [],
    createdAt: daysAgo(0),
    expiredAt: null,
  }
  inviteCodes.records.unshift(made)
  return c.json(success(describeCode(made)))
})
