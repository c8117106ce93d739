import { home, median, openPhone, tell } from './stage.mjs'

const page = await openPhone({ visitor: '13800000003' })
await page.goto(`${home}pkg-merchant/product-edit/index`)
await page.getByRole('switch').click()
await page.getByRole('button', { name: '添加规格维度' }).click()
for (const [index, name] of ['天干', '号数'].entries()) {
  await page.getByLabel(`规格名 ${index + 1}`).fill(name)
  for (const value of index ? '0123456789' : '甲乙丙丁戊己庚辛壬癸') {
    await page.getByLabel(`规格值 ${index + 1}`).fill(value)
    await page.keyboard.press('Enter')
  }
}

/** From each key to the laid-out page, the draft on the device included. */
const times = await page.getByLabel('戊·5 售价¥*').evaluate(async (cell) => {
  const times = []
  for (let price = 1; price <= 40; price++) {
    await new Promise(requestAnimationFrame)
    const begin = performance.now()
    cell.value = String(price)
    cell.dispatchEvent(new Event('input', { bubbles: true }))
    await Promise.resolve()
    cell.getBoundingClientRect()
    times.push(performance.now() - begin)
  }
  return times
})
tell('merchant: a key in a matrix of 100 SKUs', `${median(times).toFixed(1)} ms`, 'under 16 ms')
await page.context().close()
