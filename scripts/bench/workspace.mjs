import { home, median, openPhone, tell } from './stage.mjs'

/** The sample draft with twenty long chapters: from a key until the page is laid out anew. */
async function measureTyping() {
  const page = await openPhone({ visitor: '13800000002' })
  await page.route('**/practitioner/reports/wr-1', async (route) => {
    const answer = await (await route.fetch()).json()
    const [first] = answer.data.chapters
    answer.data.chapters = Array.from({ length: 20 }, (_, index) => ({
      key: `c${index}`,
      title: `第${index + 1}章`,
      body: first.body.repeat(12),
    }))
    await route.fulfill({ json: answer })
  })
  await page.goto(`${home}pkg-workspace/report/index?id=wr-1`)
  const times = await page.getByRole('textbox', { name: '第10章' }).evaluate(async (field) => {
    field.focus()
    await document.fonts.ready
    const times = []
    for (const character of field.value.slice(0, 60)) {
      await new Promise(requestAnimationFrame)
      const begin = performance.now()
      document.execCommand('insertText', false, character)
      await Promise.resolve() // Vue has drawn by then
      field.getBoundingClientRect()
      times.push(performance.now() - begin)
    }
    return times
  })
  tell('a key in a report of 20 chapters', `${median(times).toFixed(1)} ms`, 'under a frame, 16 ms')
  await page.context().close()
}

await measureTyping()
