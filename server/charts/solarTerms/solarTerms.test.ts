import { callAs } from '@server/testing/callAs'
import { expect, test } from 'vitest'
import { solarTermTable } from '@/charts/seasons/terms/solarTermTable'

const ask = (body: object) => callAs(undefined, 'POST /solar-term/ai', body)

test('the appreciation of each term is about its own poet', async () => {
  for (const { name, poem } of solarTermTable) {
    const { data } = await ask({ mode: 'poem', jieqi: name })
    expect(data.text, name).toContain(poem.author.slice(2))
  }
})

test.each([
  ['冬至', '', '能吃羊肉吗', /正是冬至的应季之物/],
  ['大暑', '', '能吃羊肉吗', /大暑天气偏热，不宜多/],
  ['冬至', '阴虚质', '能吃羊肉吗', /阴虚质该少碰/],
  ['秋分', '特禀质', '大闸蟹可以吃吗', /特禀质该少碰/],
  ['冬至', '', '山药怎么吃', /^山药性平/],
  ['冬至', '阳虚质', '这个节气适合怎么进补？', /进补的时候.*温阳散寒.*敏感时节.*不构成医疗建议/s],
  ['冬至', '', '立夏以后睡不好', /^立夏时节.*无厌于日/],
  ['立春', '', '气虚的人怎么锻炼', /攒拳怒目.*就气虚质而言，柔缓/s],
  ['白露', '', '要注意什么', /凉席.*温润养肺/s],
  ['冬至', '', '吃羊肉能停降压药吗', /^这个问题牵涉病症/],
  ['冬至', '', '跑步时胸痛', /120/],
  ['冬至', '', '明天买哪只股票', /没有可靠的资料/],
])('%s, %s: %s', async (jieqi, constitution, question, answer) => {
  const { data } = await ask({ mode: 'health', jieqi, constitution, question })
  expect(data.text).toMatch(answer)
})

test('an unknown term and an empty question are refused', async () => {
  expect((await ask({ mode: 'poem', jieqi: '中秋' })).message).toBe('没有这个节气')
  expect((await ask({ mode: 'health', jieqi: '冬至', question: ' ' })).message).toBe('请填写问题')
})
