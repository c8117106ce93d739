import { refuseNext } from '@server/app'
import { Refusal } from '@server/base/answers'
import { findByText, fireEvent, screen, within } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { currentPagePath } from '@/core/navigation/navigation'
import { parseAddress } from '@/platform/pageStack/address'
import { fill, press } from '@/testing/fill'
import { visit } from '@/testing/visit'
import './BaziResultPage.vue' // otherwise loaded with the first chart

const address = '/pkg-paipan/bazi/index'

/** Turns the wheels of the open picker to these texts. */
async function turnTo(...texts: string[]) {
  for (const text of texts) {
    const dialog = within(await screen.findByRole('dialog'))
    ;(await dialog.findAllByRole('button', { name: text }))[0].click()
    await new Promise((resolve) => setTimeout(resolve, 20))
  }
}

async function submit() {
  await press('开始排盘')
  await expect.poll(currentPagePath).toContain('/pkg-paipan/bazi/result?')
  return parseAddress(currentPagePath()).query
}

test('the form as it stands opens a chart', async () => {
  await visit(address)
  await press('开始排盘')
  await expect
    .poll(currentPagePath)
    .toBe(
      `/pkg-paipan/bazi/result?name=${encodeURIComponent('未知')}&gender=男&year=1990&month=1&day=1&hour=12&minute=0` +
        `&province=&city=&district=&trueSolar=true&earlyZi=false&dst=false&group=${encodeURIComponent('全部')}&save=true`,
    )
})

test('a person from elsewhere is filled in', async () => {
  await visit(`${address}?name=林清和&gender=女&year=1985&month=3&day=9&city=上海`)
  await screen.findByRole('button', { name: /1985-03-09 12:00/ })
  expect(await submit()).toMatchObject({ name: '林清和', gender: '女', city: '上海', district: '' })
})

test('the 31st becomes the last day of a shorter month, and an hour may be unknown', async () => {
  await visit(address)
  await press(/出生时间/)
  await turnTo('31日', '2月', '未知')
  await screen.findByText('公历:1990年2月28日 未知时0分')
  await press('确认日期和时间')
  await screen.findByRole('button', { name: /1990-02-28 12:00/ })
  await submit()
  await screen.findByText(/出生时辰未知，暂按 12 时排盘/)
  screen.getByRole('columnheader', { name: '假定时' })
})

test('the other calendar shows the same day', async () => {
  await visit(`${address}?year=1995&month=5&day=20`)
  await press(/出生时间/)
  await press('农历', 'tab')
  await screen.findByText('农历:1995年四月廿一 12时0分')
  await press('四柱', 'tab')
  await press('公历', 'tab')
  await screen.findByText('公历:1995年5月20日 12时0分')
})

test('each wheel is one stop of the tab key, and is turned by the arrow keys and the mouse', async () => {
  await visit(address)
  await press(/出生时间/)
  const year = await screen.findByRole('button', { name: '1990年' })
  const stops = () =>
    [...document.querySelectorAll('.van-picker li[tabindex="0"]')].map((line) => line.textContent)
  await expect.poll(stops).toEqual(['1990年', '1月', '1日', '12', '00'])
  fireEvent.keyDown(year, { key: 'PageUp' })
  await expect.poll(() => document.activeElement?.textContent).toBe('1980年')
  fireEvent.wheel(screen.getByRole('button', { name: '1月' }), { deltaY: 100 })
  await expect.poll(stops).toEqual(['1980年', '3月', '1日', '12', '00'])
})

test('a lunar birth, of a leap month too, is sent as its solar date', async () => {
  await visit(`${address}?year=2025&month=6&day=25`)
  await press(/出生时间/)
  await press('农历', 'tab')
  await turnTo('闰六月')
  await screen.findByText('农历:2025年闰六月初一 12时0分')
  await press('确认日期和时间')
  await screen.findByRole('button', { name: /农历 闰2025-06-01 12:00/ })
  expect(await submit()).toMatchObject({ year: '2025', month: '7', day: '25' })
})

test('a place abroad may have its clock turned to Beijing time', async () => {
  await visit(address)
  await press(/出生地区/)
  await screen.findByText('未知地', { selector: '.chosen *' })
  await press('海外', 'tab')
  await fill('搜索海外城市及地区', '大阪')
  await press('换算北京时间', 'switch')
  await press('确定')
  await screen.findByRole('button', { name: /大阪府 大阪市/ })
  expect(await submit()).toMatchObject({ province: '日本', city: '大阪府', convertToBeijing: 'true' })
})

test('what was sought at home is not sought abroad, nor again at home', async () => {
  await visit(address)
  await press(/出生地区/)
  await fill('搜索全国城市及地区', '喀什')
  await screen.findAllByText(/喀什/, { selector: '.chosen *' })
  await press('海外', 'tab')
  await press('国内', 'tab')
  expect(await screen.findByPlaceholderText('搜索全国城市及地区')).toHaveProperty('value', '')
})

test('the arrows of the history and the form never lead in a circle', async () => {
  const history = '/pkg-paipan/bazi/history/index'
  const stack = await visit(address)
  const openPaths = () => stack.pages.value.map(({ path }) => `/${path}`)
  await press('记录')
  await screen.findByText('暂无排盘记录，排盘后自动保存')
  await press('返回')
  await expect.poll(openPaths).toEqual([address])

  await stack.relaunch(history)
  await press('返回')
  await expect.poll(openPaths).toEqual([address])
})

test('four pillars are looked up, and checked once more before the chart opens', async () => {
  await visit(address)
  await press(/出生时间/)
  await press('四柱', 'tab')
  await press('确认日期和时间')
  await screen.findByText('请先填满年、月、日、时四柱')
  const type = async (pillars: string) => {
    for (const character of pillars) await press(character)
  }
  await type('甲辰丙寅甲辰己巳')
  refuseNext('POST /paipan/bazi/reverse', new Refusal('服务繁忙'))
  await press('确认日期和时间')
  await screen.findByText('服务繁忙')
  await press('确认日期和时间')
  await press('2024年2月10日', 'radio')
  await press('确认日期和时间')
  await screen.findByText('请明确选择出生日期、小时和分钟')
  fireEvent.change(screen.getByLabelText('选择出生小时'), { target: { value: '9' } })
  await screen.findByRole('option', { name: '30分' })
  fireEvent.change(screen.getByLabelText('选择出生分钟'), { target: { value: '30' } })
  await press('确认日期和时间')

  await screen.findByRole('button', { name: /四柱反查 2024-02-10 09:30/ })
  screen.getByRole('checkbox', { name: '真太阳时', checked: false })
  await press('夏令时', 'checkbox')
  await press('开始排盘')
  await findByText(document.body, '当前时间选项与输入四柱不符，请调整后重试')
  await press('夏令时', 'checkbox')
  expect(await submit()).toMatchObject({ hour: '9', minute: '30', trueSolar: 'false' })
})
