import { home, openPhone, tellLongestTask } from './stage.mjs'

async function measure(tool, { stepName, start = '开始排盘', call = `**/engine/${tool}` } = {}) {
  const page = await openPhone()
  const press = (name) => page.getByRole('button', { name, exact: true }).click()
  const drawn = () => page.locator('[data-palace="6"]').first().waitFor()

  // The answer waits until the page has been opened, which is not what is measured.
  const asked = new Promise((hold) => page.route(call, hold, { times: 1 }))
  await page.goto(`${home}paipan/${tool}`)
  if (tool === 'yinpan-mingli') {
    await press(/^出生时间/)
    await press('确认日期和时间')
  }
  await press(start)
  const route = await asked
  await page.waitForTimeout(1000)
  await tellLongestTask(page, `${tool}: from the engine's answer to the board`, 50, () =>
    route.continue().then(drawn),
  )

  if (tool === 'yinpan')
    await tellLongestTask(page, 'yinpan: eight turned plates', 50, () => press('移星换斗'))
  if (stepName)
    await tellLongestTask(page, `${tool}: nine steps of the ju`, 50, async () => {
      for (let step = 0; step < 9; step++) {
        await Promise.all([page.waitForResponse(call), press(stepName)])
        await drawn()
      }
    })
  await page.context().close()
}

await measure('qimen', { stepName: '下一局' })
await measure('yinpan', { stepName: '下局' })
await measure('yinpan-mingli', { stepName: '下局' })
await measure('yangpan', { call: (url) => /(?<!h5)\/paipan\/yangpan$/.test(new URL(url).pathname) })
await measure('feigong')
await measure('chuanren')
await measure('shanxiang', { start: '山向排盘' })
