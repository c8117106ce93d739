import { findAccount, newcomerId, readerId } from '@server/base/accounts'
import { grantRight } from '@server/base/rights'
import { getCoins, spendCoins } from '@server/payments/coins'
import { callAs } from '@server/testing/callAs'
import { expect, test } from 'vitest'
import { agentThemeCopy } from '@/content/agents/agentThemeTexts'
import { routeQuestionToAgent, specialistAgentRoutes } from '@/content/chat/handOff'
import { knownPagePaths } from '@/core/navigation/pageRegistry'
import { resolveRoute } from '@/core/navigation/webPaths'
import { listBots } from './bots'
import { findByTitle } from './cards'
import { readNotebook } from './notebook'

const idOf = (name: string) => listBots().find((bot) => bot.name === name)?.id ?? ''
const trainer = idOf('象数思维训练师')
const ask = (body = {}, botId = trainer, userId = readerId) =>
  callAs(userId, `POST /bots/${botId}/chat`, {
    query: listBots().find(({ id }) => id === botId)?.question,
    ...body,
  })
const readQuota = async () => (await callAs(readerId, `GET /bots/${trainer}/quota`)).data
const lookUp = async (requestId: string, botId = trainer) =>
  (await callAs(readerId, `GET /bots/${botId}/usage/${requestId}`)).data

async function useUpFree(botId = trainer) {
  for (let use = 0; use < 3; use++) await ask({}, botId)
}

test('free uses go first, then a package, then coins, once for each request', async () => {
  const coins = getCoins(readerId)
  grantRight({ userId: readerId, kind: 'BOT_COUNT', targetId: trainer, quantity: 1, refId: 'gift' })
  await useUpFree()
  expect(await readQuota()).toMatchObject({ freeUsed: 3, paidRemaining: 1 })
  await ask()
  expect(getCoins(readerId)).toBe(coins)

  const sent = { requestId: 'request-1', billingRevision: (await readQuota()).billingRevision }
  const [first, second] = await Promise.all([ask(sent), ask(sent)])
  expect(second).toEqual(first)
  expect(getCoins(readerId)).toBe(coins - 6)
  expect(await lookUp('request-1')).toMatchObject({ status: 'DELIVERED', chargedCoin: 6 })
})

test('no coins are taken for a request that was released, or whose screen showed a free use', async () => {
  const [coins, before] = [getCoins(readerId), await readQuota()]
  await useUpFree()
  expect((await ask({ requestId: 'request-1', billingRevision: before.billingRevision })).message).toContain(
    '本次未扣币',
  )
  expect((await lookUp('request-2')).status).toBe('RELEASED')
  expect(
    (await ask({ requestId: 'request-2', billingRevision: (await readQuota()).billingRevision })).message,
  ).toContain('原请求已释放')
  expect(getCoins(readerId)).toBe(coins)
})

test.each([
  ['象数思维训练师', '国学币余额不足', 'INSUFFICIENT_COIN'],
  ['国风写作陪练', '追问次数已用完', 'RATE_NOT_CONFIGURED'],
])('%s refuses with "%s", and says so when asked later', async (name, message, reason) => {
  spendCoins(readerId, getCoins(readerId))
  await useUpFree(idOf(name))
  expect((await ask({ requestId: 'request-1', billingRevision: 'coin-6' }, idOf(name))).message).toContain(
    message,
  )
  expect(await lookUp('request-1', idOf(name))).toMatchObject({ status: 'REJECTED_NOT_CHARGED', reason })
})

test('a question that finds no answer takes neither a free use nor coins', async () => {
  const coins = getCoins(readerId)
  await ask({ query: '明天限号吗' })
  expect((await readQuota()).freeUsed).toBe(0)
  await useUpFree()
  expect((await ask({ query: '明天限号吗' })).data.content).toContain('不计次数')
  expect(getCoins(readerId)).toBe(coins)
})

test('a conversation belongs to its account', async () => {
  const { conversationId } = (await ask()).data
  expect((await ask({ conversationId }, trainer, newcomerId)).code).toBe(404)
  expect((await callAs(newcomerId, `GET /bots/${trainer}/chat-history/${conversationId}`)).code).toBe(404)
  expect((await callAs(newcomerId, 'GET /bots/my-conversations')).data).toEqual([])
})

test('every specialist is there, keeps the questions that it suggests, and has a note on each', async () => {
  Object.assign(findAccount(readerId) ?? {}, { memberLevel: 'LIFETIME' })
  for (const { id, name, key } of specialistAgentRoutes) {
    const bot = listBots().find((one) => one.id === id)
    const { theme, quickQuestions } = agentThemeCopy(bot ?? {})
    expect([bot?.name, theme.key]).toEqual([name, key])
    for (const query of [bot?.question ?? '', ...quickQuestions]) {
      expect(routeQuestionToAgent(query, key, name), query).toBeUndefined()
      const { content } = (await ask({ query }, id)).data
      expect(
        readNotebook(key).map(({ text }) => text),
        query,
      ).toContain(content)
    }
  }
})

test('customer service sends people to pages that exist', () => {
  const links = readNotebook('SERVICE').flatMap(({ titles }) => titles[2] ?? [])
  expect(links.filter((link) => !knownPagePaths.has(resolveRoute(link).split('?')[0]))).toEqual([])
})

test('all that a note recommends is in the catalogue', () => {
  const fields = ['COMMON', ...listBots().map(({ type }) => type)]
  const titles = fields.flatMap((field) => readNotebook(field).flatMap(({ titles }) => titles))
  expect(titles.filter((title) => !findByTitle(title))).toEqual([])
})

test.each([
  ['古籍句读助手', '“温故而知新”怎么讲？', /温故而知新.*论语/],
  ['易经卦象研习官', '讲讲谦卦', /下艮上坤.*君子有终.*天泽履.*雷地豫/s],
  ['易经卦象研习官', '历法：农历\n出生日期：2000-01-01\n出生时间：时辰不详\n性别：女', /庚辰、戊寅、癸巳：/],
  ['典故溯源官', '上善若水的出处', /上善若水.*(道德经|老子)/s],
  ['典故溯源官', '庖丁解牛出自哪里', /庄子·养生主/],
  ['亲子蒙学伴读', '孩子不爱吃饭', /^这个我还没有备课/], // 孝经 has 不爱 too
  ['国学学习规划师', '想学古琴', /课程「古琴入门/],
  ['节气生活家', '霜降是什么意思', /^霜降.*一候豺/s],
  ['节气生活家', '现在是什么节气', /^眼下是/],
  ['典故溯源官', '你好！', /我在/],
  ['典故溯源官', '你是真人吗', /不是真人/],
  ['礼乐生活顾问', '明天适合搬家吗', /黄历.*农历/s],
  ['典故溯源官', 'qwerty', /不替它安一个来历/],
])('%s answers %j', async (name, query, answer) =>
  expect((await ask({ query }, idOf(name))).data.content).toMatch(answer),
)

test.each([
  [readerId, '我的快递到哪了', /正岩肉桂.*顺丰速运/],
  [newcomerId, '我的快递到哪了', /没有查到在途的包裹/],
  [undefined, '我的快递到哪了', /请先登录/],
  [undefined, '课程退款', /7天内/],
  [readerId, '我想修改收货地址', /常用地址/],
  [readerId, '怎么取消订单', /点“取消订单”/],
  [readerId, '充值的国学币能退吗', /不能提现/],
  [undefined, '怎么提现', /T\+1/],
])('customer service answers %s: %s', async (userId, question, answer) =>
  expect((await callAs(userId, 'POST /ai/customer-service', { question })).data.answer).toMatch(answer),
)
