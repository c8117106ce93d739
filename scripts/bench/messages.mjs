import { home, median, openPhone, tell, tellLongestTask } from './stage.mjs'

const [readerId, poetId] = ['101', '107'].map((end) => `0b6f3d52-8c1e-4a57-9d34-5e2a7c90b${end}`)

async function post(address, body, token) {
  const answer = await fetch(new URL(`/api/v1${address}`, home), {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', ...(token && { Authorization: `Bearer ${token}` }) },
    body: JSON.stringify(body),
  })
  return (await answer.json()).data
}

const { accessToken } = await post('/auth/login/phone', { phone: '13800000007', password: 'modeng123' })
const write = (text) => post('/im/fallback/c2c/send', { toUserId: readerId, text }, accessToken)

const page = await openPhone()
await page.goto(`${home}pkg-im/im/chat/index?id=${poetId}`)
await page.getByRole('log').waitFor()

/** Looks only at the last message, so that the looking is no long task itself. */
async function arrive(text) {
  await write(text)
  await page.waitForFunction(
    (text) => document.querySelector('.talk').lastElementChild.textContent.includes(text),
    text,
  )
}

const delays = []
for (let count = 0; count < 9; count++) {
  await page.waitForTimeout(count * 60)
  const begin = performance.now()
  await arrive(`第 ${count} 句`)
  delays.push(performance.now() - begin)
}
tell('a message arrives (median)', `${median(delays).toFixed()} ms`, 'within 1000 ms')
tell('a message arrives (slowest)', `${Math.max(...delays).toFixed()} ms`, 'within 1000 ms')

for (let count = 0; count < 1000; count++) await write(`从别后，忆相逢，几回魂梦与君同。${count}`)
await arrive('一千条了')
await page.waitForTimeout(1500)
await tellLongestTask(page, 'a new message in a chat of 1,000', 50, () => arrive('再来一条'))

await page.evaluate(() => {
  Object.defineProperty(document, 'hidden', { value: true })
  document.dispatchEvent(new Event('visibilitychange'))
})
await page.waitForTimeout(500)
let calls = 0
page.on('request', () => calls++)
await page.waitForTimeout(4000)
tell('calls in four seconds while the app is hidden', String(calls), 'none')
await page.context().close()
