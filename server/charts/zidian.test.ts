import { app } from '@server/app'
import { expect, test } from 'vitest'

const call = async (path: string, body?: object) => {
  const response = await app.request(`/api/v1${path}`, {
    method: body ? 'POST' : 'GET',
    body: body && JSON.stringify(body),
  })
  return (await response.json()).data
}

test('a name is looked up and then analysed, character by character', async () => {
  const { results } = await call(`/zidian/lookup?q=${encodeURIComponent('李福福x')}`)
  expect(results.map(({ char }: { char: string }) => char)).toEqual(['李', '福'])
  const analysed = await call('/paipan/engine/zidian-text', {
    text: '李福福',
    remotes: [results[0], results[1], results[1]],
  })
  expect(analysed).toHaveLength(3)
  expect(analysed[1]).toMatchObject({
    char: '福',
    pinyins: ['fú'],
    radical: '示',
    strokesKangxi: 14,
    wuxingShuli: '火',
    shuli: { num: 14, luck: '凶' },
    nameLuck: { level: '大吉' },
    unicode: 'U+798F',
    explanation: results[1].explanation,
  })
  expect(await call('/paipan/engine/zidian-text', { text: 'abc', remotes: [] })).toEqual([])
})

test.each([
  ['军', /^武装部队/],
  ['李', /^落叶乔木.*又是姓/],
  ['福', /^幸福(.|\n)*入名取意：福气绵长/],
  ['藕', /^【/],
])('%s is explained before the words that begin with it', async (char, explanation) => {
  const { results } = await call(`/zidian/lookup?q=${encodeURIComponent(char)}`)
  expect(results[0].explanation).toMatch(explanation)
})

test('the facets count what the filters of the plaza show', async () => {
  const { structures, radicals } = await call('/paipan/engine/zidian-facets', {})
  const [structure] = structures
  const [radical] = radicals
  expect(await call('/paipan/engine/zidian-plaza', { structure: structure.code })).toHaveLength(
    structure.count,
  )
  expect(await call('/paipan/engine/zidian-plaza', { radical: radical.radical })).toHaveLength(radical.count)
  const lucky = await call('/paipan/engine/zidian-plaza', { wuxing: '水', luck: '大吉', gender: '女' })
  expect(lucky.length).toBeGreaterThan(5)
  for (const character of lucky) expect(character).toMatchObject({ wuxing: '水', shuli: { luck: '大吉' } })
})

test('a character is read for a birth', async () => {
  const { ai } = await call('/zidian/ai', { char: '兰', birth: '1992-08-16 10:30' })
  expect(ai.classicUse).toContain('兰')
  expect(ai.nameExamples).toHaveLength(3)
  expect(ai.baziAdvice).toContain('喜用')
})

test.each([
  ['仁', '亲也', true],
  ['曰', '「曰」部', false],
  ['病', '「疒」部', false],
])('the reading of %s speaks of that character', async (char, form, isForNames) => {
  const { ai } = await call('/zidian/ai', { char })
  expect(ai.shuowen).toContain(form)
  for (const use of ai.classicUse.split('\n')) expect(use).toMatch(new RegExp(`^「.*${char}.*」——《.+》$`))
  expect(ai.nameExamples.map(({ name }: { name: string }) => name.includes(char))).toEqual(
    isForNames ? [true, true, true] : [],
  )
  expect(ai).not.toHaveProperty('baziAdvice')
})

test.each([
  ['福', 13, [0, 1, 2, 3]],
  ['一', 1, []],
  ['玥', 0, []],
  ['package', 0, []],
  ['../hono/package', 0, []],
])('%s is written in %i strokes', async (char, count, radStrokes) => {
  const data = await call(`/zidian/${encodeURIComponent(char)}/strokes`)
  expect([data.strokes.length, data.medians.length, data.radStrokes]).toEqual([count, count, radStrokes])
})
