import { home, openNext, openPhone, tell } from './stage.mjs'

/** What changes on the page of the flash sale while its clock runs. */
async function measureCountdown(page) {
  await page.goto(`${home}pkg-shop/flash-sale/index`)
  await page.getByRole('timer').waitFor()
  await page.waitForTimeout(1000)
  const outside = await page.evaluate(async () => {
    const changes = []
    const options = { subtree: true, childList: true, characterData: true, attributes: true }
    new MutationObserver((list) => changes.push(...list)).observe(document.querySelector('main'), options)
    await new Promise((resolve) => setTimeout(resolve, 3500))
    return changes.filter(({ target }) => !target.parentElement.closest('[role="timer"]')).length
  })
  tell('changes beside a countdown, in three seconds', String(outside), 'none')
}

async function measurePolling(page) {
  await page.goto(`${home}pkg-account/after-sale-detail/index?id=SH80260005`)
  await page.getByText('处理进度').waitFor()
  await openNext(page, 'pkg-shop/coupons/index')
  let calls = 0
  page.on('request', (request) => (calls += request.url().includes('/after-sales')))
  await page.waitForTimeout(12_000)
  tell('calls of a covered after-sale, in 12 seconds', String(calls), 'none')
}

const page = await openPhone()
await measureCountdown(page)
await measurePolling(page)
await page.context().close()
