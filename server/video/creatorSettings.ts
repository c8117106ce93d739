import { addAccountPart } from '@server/base/accountParts'
import { needUser } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { switchesOf } from '@server/base/notifySwitches'
import { readBody, readText } from '@server/base/readBody'
import { Hono } from 'hono'

/** Name, picture and introduction are the account's own, and so are the switches that every member has. */
export const creatorPartOf = addAccountPart('creatorSettings', () => ({
  specialty: '',
  website: '',
  notify: { newOrder: true, system: true },
  privacy: { showFollowers: true, showFollowing: true, allowComment: true, allowDm: true },
}))

const commonSwitches = Object.entries({ newFollower: 'follow', newComment: 'comment', newLike: 'like' })

function takeSwitches(own: Record<string, boolean>, sent: Record<string, unknown>): void {
  for (const key of Object.keys(own)) if (typeof sent[key] === 'boolean') own[key] = sent[key]
}

export const routes = new Hono()

routes.get('/videos/creator/settings', (c) => {
  const { id, nickname, avatar, bio } = needUser(c)
  const { specialty, website, notify, privacy } = creatorPartOf(id)
  const common = Object.fromEntries(
    commonSwitches.map(([name, key]) => [name, switchesOf(id)[key] !== false]),
  )
  return c.json(
    success({
      profile: { nickname, avatar, bio, specialty, website },
      notify: { ...common, ...notify },
      privacy,
    }),
  )
})

routes.put('/videos/creator/settings', async (c) => {
  const [user, body] = [needUser(c), await readBody(c)]
  const [profile, notify, privacy] = [body.profile, body.notify, body.privacy].map((group) => Object(group))
  const [nickname, bio, specialty, website] = [
    profile.nickname,
    profile.bio,
    profile.specialty,
    profile.website,
  ].map(readText)
  const message = [
    (!nickname || nickname.length > 20) && '昵称需为 1 至 20 个字',
    bio.length > 200 && '个人简介最多 200 字',
    specialty.length > 30 && '专业领域最多 30 字',
  ].find(Boolean)
  if (message) return c.json(success({ success: false, message }))

  Object.assign(user, { nickname, bio })
  const part = Object.assign(creatorPartOf(user.id), { specialty, website })
  takeSwitches(part.notify, notify)
  takeSwitches(part.privacy, privacy)
  for (const [name, key] of commonSwitches)
    if (typeof notify[name] === 'boolean') switchesOf(user.id)[key] = notify[name]
  return c.json(success({ success: true }))
})
