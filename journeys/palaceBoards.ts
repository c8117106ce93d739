import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import type { QimenBoard } from '../src/charts/qimen/qimenBoard'
import type { YinpanBoard } from '../src/charts/qimen/yinpanBoard'
import { appAddress, openApp } from './openApp'

export const outerPalaces = [1, 2, 3, 4, 6, 7, 8, 9]
export const patience = { timeout: 10_000 }

export const press = (page: Page, name: string | RegExp, role: 'button' | 'tab' | 'radio' = 'button') =>
  page.getByRole(role, { name, exact: true }).last().click()
export const onTop = (page: Page) => page.locator('.page').last()
export const palaceAt = (page: Page, number: number) =>
  onTop(page).locator(`[data-palace="${number}"]`).first()
export const readClipboard = (page: Page) => page.evaluate(() => navigator.clipboard.readText())

/** What the parts of a palace say, without the blanks between them. */
export const readPalace = (page: Page, number: number, parts: string[]) =>
  palaceAt(page, number).evaluate(
    (palace, parts) => parts.map((part) => palace.querySelector(part)?.textContent?.replace(/\s/g, '') ?? ''),
    parts,
  )

/** What the server answers to the call that a press sets off. */
export async function answerTo<T>(page: Page, call: string, name: string | RegExp): Promise<T> {
  const [response] = await Promise.all([page.waitForResponse(`**${call}`), press(page, name)])
  return (await response.json()).data
}

/** The form of a tool on 20 December 2026 at 17:06. */
export async function openTool(tool: string, visitor?: string) {
  const page = await openApp('', { visitor })
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await page.setViewportSize({ width: 375, height: 812 })
  await page.clock.setFixedTime(new Date(2026, 11, 20, 17, 6))
  await page.goto(`${appAddress}paipan/${tool}`)
  return page
}

export async function expectQimenPalaces(page: Page, board: QimenBoard, centreDoor: string) {
  const parts = ['.spirit', '.star', '.door', '.heaven', '.earth', '.hidden', '.horse', '.words']
  for (const { index, shen, star, men, tianPan, diPan, anGan, ...marks } of board.gongs) {
    const words = [marks.isJiXing && '刑', marks.isRuMu && '墓', marks.isMenPo && '迫']
      .filter(Boolean)
      .join('')
    const said = [shen, star, men || centreDoor, tianPan, diPan, anGan, marks.maXing ? '马' : '', words]
    expect(await readPalace(page, index, parts)).toEqual(said)
    expect(await palaceAt(page, index).getByLabel('空亡').count()).toBe(Number(marks.kongWang))
  }
}

export async function expectYinpanBoard(page: Page, { palaces, ju }: YinpanBoard) {
  await onTop(page).getByText(`当前：${ju.label}`).waitFor()
  const deities: Record<string, string> = { 值符: '符', 腾蛇: '蛇', 太阴: '阴', 九地: '地', 九天: '天' }
  for (const number of outerPalaces) {
    const { shen, star, men, tianGan, tianGan2, diGan, ...marks } = palaces[number]
    const lodger = number === 2 ? palaces[5].diGan : ''
    const said = [deities[shen] ?? shen[0], tianGan + tianGan2 + star[1], diGan + lodger + men[0]]
    expect(await readPalace(page, number, ['.deity', '.heaven', '.earth'])).toEqual(said)
    const punished = await palaceAt(page, number).locator('.g-jx, .g-xm').allTextContents()
    expect(new Set(punished)).toEqual(new Set(marks.jiXing))
    expect(await palaceAt(page, number).getByLabel('空亡').count()).toBe(Number(marks.kongWang))
  }
}
