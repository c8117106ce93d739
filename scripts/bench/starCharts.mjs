import { home, openPhone, tellLongestTask } from './stage.mjs'

const press = (page, name, role = 'button') => page.getByRole(role, { name, exact: true }).last().click()

/** From the tap that casts to the drawn board, and then what is done on it again and again. */
async function measureBoard(tool, board, work) {
  const page = await openPhone()
  await page.goto(`${home}paipan/${tool}`)
  await page.getByRole('button', { name: '开始排盘' }).waitFor()
  await tellLongestTask(page, `${tool}: from the tap to the board`, 50, async () => {
    await press(page, '开始排盘')
    await page.locator(board).waitFor()
  })
  await tellLongestTask(page, `${tool}: working on the board`, 50, () => work(page))
  await page.context().close()
}

await measureBoard('ziwei', '.palace >> nth=11', async (page) => {
  for (const palace of await page.locator('.palace').all()) await palace.click()
})
await measureBoard('qizheng', '#qz-wheel', async (page) => {
  await press(page, '流年', 'tab')
  for (const name of ['后一天', '后一小时', '放大', '放大', '后一天']) await press(page, name)
})
