import '@server/app'
import { expect, test } from 'vitest'
import { answerFrom, quote } from './compose'
import { readSources } from './passages'

const analects = [
  '子曰：学而时习之，不亦说乎？有朋自远方来，不亦乐乎？',
  '子曰：巧言令色，鲜矣仁！',
  '子曰：学而不思则罔，思而不学则殆。',
  '子曰：人而不仁，如礼何？人而不仁，如乐何？',
].map((text) => ({ source: '论语', text }))

test.each([
  ['请问“学而时习之”是什么意思？', 0],
  ['学而不思会怎么样', 2],
  ['什么是仁', 1],
  ['论语怎么说礼', 3],
])('%s is answered by its passage first', (question, place) => {
  const { text, quoted } = answerFrom(question, analects)
  expect(quoted[0]).toBe(analects[place])
  expect(text).toContain(`「${analects[place].text}」（论语）`)
})

test.each(['', '为什么呢？', '.*', '明天去远方出差要带雨伞吗', '猫的指甲怎么剪'])(
  'nothing is quoted for "%s", and the answer says so',
  (question) =>
    expect(answerFrom(question, analects, { closing: '还想问什么？', nothingFound: '没有查到。' })).toEqual({
      text: '没有查到。',
      quoted: [],
    }),
)

test('of a long passage, whole sentences are quoted from the one that was asked about', () => {
  const text = `${'天地玄黄，宇宙洪荒。'.repeat(15)}寒来暑往，秋收冬藏。${'云腾致雨，露结为霜。'.repeat(15)}`
  expect(quote({ source: '千字文', text }, '秋收冬藏')).toMatch(
    /^「……寒来暑往，.{100,}露结为霜。……」（千字文）$/,
  )
})

test('a stretch of a speech begins with who speaks, if that is near, and keeps its marks', () => {
  const ask = (text: string) => quote({ source: '孟子', text }, '秋收冬藏')
  const [few, many] = [1, 15].map((times) => '云腾致雨，露结为霜。'.repeat(times))
  expect(ask(`王问政。孟子曰：“${few}寒来暑往，秋收冬藏。${many}”`)).toMatch(
    /^「……孟子曰：“云腾致雨，露结为霜。寒来暑往，.*露结为霜。……”」/,
  )
  expect(ask(`孟子曰：“${many}寒来暑往，秋收冬藏。”王曰：“善。”`)).toBe(
    '「“……寒来暑往，秋收冬藏。”王曰：“善。”」（孟子）',
  )
})

test('the sources of several areas answer together, and a hit names the thing that it stands in', async () => {
  const passages = await readSources(['catalogue', 'bazi', 'not built'])
  expect(answerFrom('甲木参天是什么意思', passages).text).toContain('脱胎要火')
  expect(answerFrom('什么叫宿墨', passages).quoted[0]).toMatchObject({ targetType: 'ARTICLE' })
})
