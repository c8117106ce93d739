import { home, openNext, openPhone, tellLongestTask } from './stage.mjs'

/** The sample report, with its chapters repeated until there are twenty. */
async function measureLongReport() {
  const page = await openPhone()
  await page.route('**/paipan/report/generate', async (route) => {
    const answer = await (await route.fetch()).json()
    const { content } = answer.data
    const chapters = content.sections.filter(({ type }) => type === 'interpretation')
    for (let count = chapters.length; count < 20; count++)
      content.sections.push({ ...chapters[count % chapters.length], id: `more${count}` })
    await route.fulfill({ json: answer })
  })
  await page.goto(`${home}pkg-paipan/bazi/index`)
  await page.getByRole('button', { name: '开始排盘' }).waitFor()
  await tellLongestTask(page, 'a report of 20 chapters opens', 50, async () => {
    await openNext(page, 'pkg-paipan/bazi/ai-report?recordId=1')
    await page.locator('.chapter').nth(19).waitFor({ state: 'attached' })
  })
  await page.context().close()
}

await measureLongReport()
