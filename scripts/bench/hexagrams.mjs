import { home, openPhone, tell, tellLongestTask } from './stage.mjs'

const press = (page, name) => page.getByRole('button', { name, exact: true }).click()

/** From the tap that casts to the drawn figure, and whether the oracles' verses have come along unasked. */
async function measureCast(tool, button, prepare) {
  const page = await openPhone()
  let loadsVerses = false
  page.on('response', async (response) => {
    if (response.url().endsWith('.js') && (await response.text().catch(() => '')).includes('困龙得水'))
      loadsVerses = true
  })
  await page.goto(`${home}paipan/${tool}`)
  await prepare?.(page)
  await page.getByRole('button', { name: button, exact: true }).waitFor()
  await tellLongestTask(page, `${tool}: from the tap to the reading`, 50, async () => {
    await press(page, button)
    await page.locator('.card-gold, .hex-figure').first().waitFor()
  })
  tell(`${tool}: loads the coin oracles' verses`, loadsVerses ? 'yes' : 'no', 'only the coin oracles')
  await page.context().close()
}

for (const tool of ['liuyao', 'meihua', 'xiaochengtu', 'xiaoliuren', 'jinkoujue', 'taiyi'])
  await measureCast(tool, '开始排盘')
await measureCast('daliuren', '开始起课')
await measureCast('shuzi', '解读', (page) => page.getByRole('textbox').fill('12345678901'))
for (const tool of ['jinqianke', 'kongming'])
  await measureCast(tool, '停止摇卦', (page) => press(page, '开始摇卦'))
await measureCast('zhuge', '开始', (page) => page.getByPlaceholder('请输入三个汉字').fill('读书灯'))
