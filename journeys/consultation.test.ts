import type { Page } from 'playwright-core'
import { test } from 'vitest'
import { appAddress, openApp, openPage } from './openApp'
import { button, fill, press, see } from './steps'

const experts = 'pkg-circle/circles/consult-experts?circleId=103'

async function ask(page: Page, title: string) {
  await openPage(page, `/${experts}`)
  await press(page, '提问')
  await fill(page, '问题标题', title)
  await fill(page, '问题描述', '读到曾子这一句，想请老师分开讲讲。')
  await page.reload()
  await button(page, '确认支付 30 金币并提问').dblclick()
  await see(page, '你的提问已送达达人，金币由平台托管。')
}

test('a question is answered and peeked at, another runs out, and the three wallets add up', async () => {
  const [title, answer] = ['忠与恕是一件事还是两件事？', '尽己之谓忠，推己之谓恕：一个对自己，一个对别人。']
  const asker = await openApp('', { visitor: '13800000001' })
  await ask(asker, title)

  const expert = await openApp('pkg-circle/circles/consult-orders?filter=pending', { visitor: '13800000006' })
  await press(expert, new RegExp(title))
  await fill(expert, '我的回答', answer)
  await expert.reload()
  await press(expert, '提交回答')
  await see(expert, /回复于/)

  const third = await openApp(experts, { visitor: '13800000005' })
  await press(third, '提问')
  await press(third, new RegExp(title))
  await button(third, '支付 3 金币 围观完整回答').dblclick()
  await see(third, answer)
  await third.goBack()
  await see(third, /当前余额 97 金币/)

  await ask(asker, '一以贯之的“一”是什么？')
  const desk = await asker.context().newPage()
  await desk.goto(new URL('/api/v1/dev/desk', appAddress).href)
  await desk.locator('article', { hasText: '一以贯之' }).getByRole('button').first().click()
  await desk.locator('article', { hasText: '一以贯之' }).waitFor({ state: 'detached' })
  await openPage(asker, '/pkg-circle/circles/my-questions')
  await see(asker, /30 金币已退回钱包/)
  await press(asker, new RegExp(title))
  await see(asker, /1 人围观/)

  // 33 coins are ¥3.30: ¥2.49 for the expert, ¥0.09 for the asker, and the rest for the platform.
  await openPage(asker, `/${experts}`)
  await press(asker, '提问')
  await see(asker, /当前余额 70 金币/)
  for (const [page, income] of [
    [asker, /128\.59/],
    [expert, /3,?262\.49/],
  ] as const) {
    await openPage(page, '/pkg-mine/wallet/withdraw')
    await see(page, income)
  }
})
