import { readFileSync } from 'node:fs'
import { readerId } from '@server/base/accounts'
import { classics } from '@server/catalogue/classics'
import { callAs } from '@server/testing/callAs'
import { expect, test } from 'vitest'
import { splitChapterText } from '@/classics/reader/splitChapterText'
import { readExplanations } from './explanations'
import { prefaces } from './prefaces'
import { findQuotation } from './quotations'
import { simplify } from './script'
import { readChapters, readParagraphs } from './texts'

test('every book has the chapters that it counts, cut as the reader cuts them and as long in either script', async () => {
  for (const book of classics.records) {
    const chapters = await readChapters(book)
    expect([book.title, chapters.length, !!prefaces[book.name]]).toEqual([
      book.title,
      book.chapterCount,
      true,
    ])
    for (const { content, paragraphs } of chapters) {
      expect(paragraphs.map(({ original }) => original)).toEqual(splitChapterText(content))
      expect(paragraphs.filter(({ characters }) => !characters)).toEqual([])
      expect(simplify(content)).toHaveLength(content.length)
    }
  }
})

test('the Song font has every character of the books, in either script', async () => {
  const sheets = ['node_modules/@fontsource/noto-serif-sc/400.css', 'src/platform/song/rare.css']
  const faces = sheets.map((sheet) => readFileSync(sheet, 'utf8')).join()
  const ranges = [...faces.matchAll(/U\+(\w+)(?:-(\w+))?/gi)]
  const drawn = ranges.map(([, from, to = from]) => `\\u{${from}}-\\u{${to}}`).join('')
  const books = (await readParagraphs()).map(({ original, text }) => original + text).join('')
  expect(new Set(books.match(new RegExp(`(?![${drawn}])\\p{sc=Han}`, 'gu')))).toEqual(new Set())
})

test('each explanation belongs to a paragraph of its own', async () => {
  const explanations = (await Promise.all(classics.records.map(readExplanations))).flat()
  const ids = explanations.map(({ paragraph }) => paragraph?.id)
  const astray = explanations.filter(
    ({ paragraph, translation }, index) => !paragraph || !translation || ids.indexOf(paragraph.id) < index,
  )
  expect(astray.map(({ words }) => words)).toEqual([])
})

test.each(classics.records)('every sentence of $title is put into plain words', async (book) => {
  const explained = new Set((await readExplanations(book)).map(({ paragraph }) => paragraph?.characters))
  const others = (await readParagraphs([book])).filter(({ characters }) => !explained.has(characters))
  expect(others.map(({ text }) => text)).toEqual([])
})

test.each([
  ['學而時習之', '学而时习之'],
  ['君子終日乾乾', '君子终日乾乾'],
  ['於戲，止於至善', '於戏，止于至善'],
  ['大車無輗', '大车无輗'],
  ['甯武子', '宁武子'],
])('%s is simplified as %s', (old, simple) => expect(simplify(old)).toBe(simple))

test.each([
  ['溫故而知新 可以為師矣', '', '论语 · 为政第二'],
  ['温故而知新', '中庸', '中庸 · 第二十七章'],
  ['九三：君子终日乾乾', '', '周易 · 乾 · 乾为天'],
  ['西南得朋，东北丧朋', '', '周易 · 坤 · 坤为地'],
  ['半部论语治天下', '', undefined],
  ['……', '', undefined],
])('%s near "%s" stands in %s', async (words, near, source) => {
  expect((await findQuotation(words, near))?.source).toBe(source)
})

test('a text without punctuation is given ours, and not one character changes', async () => {
  const { data: segments } = await callAs(undefined, 'GET /classic/chapters/4022-1/segments')
  expect(segments[0].content).toBe('葬者乘生气也')
  const punctuate = async (id: string) =>
    (await callAs(readerId, `POST /classic/segments/${id}/punctuate`)).data
  expect(await punctuate(segments[0].id)).toEqual({ text: '葬者，乘生气也。', source: 'ai' })
  expect((await punctuate('4002-1-0')).source).toBe('original')
})
