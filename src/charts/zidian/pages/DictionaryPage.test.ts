import { screen, waitFor, within } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import { zidianApi } from '@/charts/zidian/zidianApi'
import { cutRoad, holdRoad } from '@/testing/cutRoad'
import { fill, press } from '@/testing/fill'
import { visit } from '@/testing/visit'

async function lookUp(text: string) {
  await fill('输入汉字或名字（最多8字，可批量）', text)
  await press('查询')
}
const findHead = (char: string) => screen.findByRole('region', { name: char })
const choose = (row: string, name: string) =>
  within(screen.getByRole('tablist', { name: row }))
    .getByRole('tab', { name })
    .click()

test('the first eight characters are analysed and copied as a table; an entry is fetched once', async () => {
  const copy = vi.spyOn(navigator.clipboard, 'writeText')
  await visit('/paipan/zidian')
  await lookUp('abc 123')
  await screen.findByText('未识别到汉字，请输入中文字符')

  await lookUp('天地玄黄，宇宙洪荒，日月')
  await findHead('天')
  await press('复制表格')
  await screen.findByText('表格已复制')
  const rows = copy.mock.calls[0][0].split('\n').map((line) => line.split('\t'))
  expect(rows.map(([char]) => char).join('')).toBe('汉字天地玄黄宇宙洪荒')
  expect(rows.every((cells) => cells.length === 13)).toBe(true)

  const calls = vi.spyOn(globalThis, 'fetch')
  await lookUp('宇轩')
  await findHead('宇')
  const lookups = calls.mock.calls.map(([address]) => decodeURI(String(address)).split('lookup?q=')[1])
  expect(lookups.filter(Boolean)).toEqual(['轩'])
})

test('a late answer takes the place neither of a later lookup nor of another character’s reading', async () => {
  const analyse = vi.spyOn(zidianApi, 'analyse')
  const read = vi.spyOn(zidianApi, 'askForReading')
  await visit('/paipan/zidian')
  const slowLookup = holdRoad('POST /paipan/engine/zidian-text')
  await lookUp('福')
  const releaseLookup = await slowLookup
  await lookUp('仁义')
  await findHead('仁')
  releaseLookup()
  await analyse.mock.results[0].value

  const slowReading = holdRoad('POST /zidian/ai')
  await press('解读此字')
  const releaseReading = await slowReading
  await press('义', 'tab')
  await findHead('义')
  releaseReading()
  await read.mock.results[0].value
  cutRoad('POST /zidian/ai', 'there')
  await press('解读此字')
  await screen.findByRole('alert')
  expect(screen.queryByText('说文解字')).toBeNull()
  await press('解读此字')
  await screen.findByText(/己之威仪也/)
})

test('the plaza shows the newest choice, and keeps its list when the next one fails', async () => {
  const fetchPlaza = vi.spyOn(zidianApi, 'fetchPlaza')
  await visit('/paipan/zidian')
  await press('选字广场', 'tab')
  const all = (await screen.findByText(/^共 \d+ 字$/)).textContent

  const slow = holdRoad('POST /paipan/engine/zidian-plaza')
  choose('五行', '水')
  const release = await slow
  await press('重置全部筛选')
  await waitFor(() => expect(screen.queryByText('重置全部筛选')).toBeNull())
  release()
  await fetchPlaza.mock.results[1].value
  expect(fetchPlaza).toHaveBeenCalledTimes(2)

  cutRoad('POST /paipan/engine/zidian-plaza', 'there')
  choose('性别', '女')
  await screen.findByText('选字广场暂时不可用，请稍后重试')
  expect(screen.getByText(/^共 \d+ 字$/).textContent).toBe(all)
})
