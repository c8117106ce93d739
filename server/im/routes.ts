import { needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { joinRoutes } from '@server/base/joinRoutes'
import { readBody, readText, readWhole } from '@server/base/readBody'
import { findUpload } from '@server/core/uploads'
import { capabilities } from './capabilities'
import { routes as chatService } from './chatService'
import { routes as fallback } from './fallback'
import { askForFriendship, endFriendship, listFriends } from './friends'
import { describeRelation, sendToPerson } from './relation'

export const routes = joinRoutes(chatService, fallback)

routes.get('/im/capabilities', (c) => c.json(success(capabilities.records)))

// Plays a server with or without the chat service, from the next round of each open page.
routes.get('/dev/im/:mode{FALLBACK|TENCENT}', (c) => {
  const mode = c.req.param('mode')
  capabilities.records = { mode, groups: mode === 'TENCENT', friends: mode === 'TENCENT' }
  return c.json(success(capabilities.records))
})

routes.get('/im/relation/:userId', (c) =>
  c.json(success(describeRelation(needUser(c).id, c.req.param('userId')))),
)

routes.post('/im/c2c/image', async (c) => {
  const { id } = needUser(c)
  const { toUserId, imageUrl, width, height } = await readBody(c)
  const url = readText(imageUrl)
  if (!findUpload(url)) throw new Refusal('图片地址无效')
  const readSide = (side: unknown) => readWhole(side, 0, 100_000) ?? 0
  const image = { url, width: readSide(width), height: readSide(height) }
  return c.json(success({ id: sendToPerson(id, readText(toUserId), { image }).id }))
})

routes.get('/im/friends', (c) => c.json(success({ friends: listFriends(needUser(c).id) })))

routes.post('/im/friends', async (c) => {
  const { id } = needUser(c)
  const { toUserId, remark } = await readBody(c)
  return c.json(success(askForFriendship(id, readText(toUserId), readText(remark))))
})

routes.delete('/im/friends/:userId', (c) =>
  c.json(success(endFriendship(needUser(c).id, c.req.param('userId')))),
)
