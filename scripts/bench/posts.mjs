import { home, median, openPhone, tell } from './stage.mjs'

/** From a key to the end of the layout that it causes, in the middle of a long article. */
async function measureTyping() {
  const page = await openPhone({ visitor: '13800000002' })
  await page.goto(`${home}pkg-circle/circles/editor?circleId=101&type=article`)
  const text = page.getByRole('textbox', { name: '正文' })
  await text.fill(`${'先看生在哪个月，再看日主是强是弱，然后才谈用神。'.repeat(4)}慢慢来\n`.repeat(100))
  const times = await text.evaluate(async (field) => {
    field.setSelectionRange(5000, 5000)
    const times = []
    for (let key = 0; key < 40; key++) {
      await new Promise((resolve) => setTimeout(resolve, 60))
      const begin = performance.now()
      document.execCommand('insertText', false, '字')
      await Promise.resolve() // the page is drawn anew in a microtask
      field.getBoundingClientRect()
      times.push(performance.now() - begin)
    }
    return times
  })
  tell('a key in an article of 10,000 characters', `${median(times).toFixed(1)} ms`, 'at most 16 ms')
  await page.context().close()
}

await measureTyping()
