import { accounts } from '@server/base/accounts'
import { expect, onTestFinished, test, vi } from 'vitest'
import { refreshClientConfig } from '@/core/config/configRefresh'
import * as lifecycle from '@/core/shell/lifecycle'
import { listPages } from '@/pages'
import { setPlatform } from '@/platform/system'
import { signIn } from './signIn'
import { open } from './visit'

type Page = Awaited<ReturnType<typeof listPages>>[number]

/** Another number makes other gaps: `GAPS=7 npx vitest run everyAnswer`. */
const seed = Number(process.env.GAPS ?? 12)

/** About every second field, always the same ones. Ids stay, by which a page finds its record, and places of a list. */
function isChosen(field: string): boolean {
  const name = field.split(' ')[0]
  const hash = [...`${seed} ${name}`].reduce(
    (sum, letter) => Math.imul(sum ^ letter.charCodeAt(0), 16777619),
    7,
  )
  return !/^(id|\d*)$/.test(name) && (hash >>> 9) % 2 > 0
}

/** What the app needs to open a page or the chat at all, and charts: one with a hole in it is refused as a whole. */
const staysWhole = /\/(config|auth|im|paipan\/engine)\/|\/paipan\/yangpan$/

const send = globalThis.fetch
let isLost = isChosen
/** Every read is answered with a record that holds nothing. */
let isEmptied = false
let lost = new Set<string>()
let underWay = 0
let lastAnswer = 0

globalThis.fetch = async (address, options) => {
  underWay++
  try {
    const response = await send(address, options)
    const isJson = response.headers.get('content-type')?.includes('json')
    if (!isJson || staysWhole.test(String(address))) return response
    const { data, ...envelope } = await response.json()
    if (isEmptied && (options?.method ?? 'GET') === 'GET')
      return Response.json({ code: 200, message: 'success', data: {} })
    const call = `${options?.method ?? 'GET'} ${new URL(String(address), location.href).pathname}`
    const kept = JSON.stringify(data ?? null, (name, value) => {
      const field = `${name} of ${call}`
      if (!isLost(field)) return value
      lost.add(field)
      return null
    })
    return Response.json({ ...envelope, data: JSON.parse(kept) }, { status: response.status })
  } finally {
    underWay--
    lastAnswer = Date.now()
  }
}

/** Resolves what went wrong. */
async function findFaults({ path, example }: Page): Promise<string[]> {
  const faults: string[] = []
  vi.spyOn(lifecycle, 'reportComponentError').mockImplementation((error) => {
    faults.push((error as Error).stack ?? String(error))
  })
  const { visitor, platform = 'android', query } = example
  localStorage.clear()
  setPlatform(platform)
  if (visitor !== 'guest') signIn(accounts.records.find(({ phone }) => phone === visitor)?.id)
  const { app } = await open(`/${path}${query ? `?${query}` : ''}`)
  app.config.warnHandler = () => {} // Vue would tell of every gap at length
  await refreshClientConfig()
  await vi.dynamicImportSettled()
  await expect.poll(() => !underWay && Date.now() - lastAnswer > 30, { interval: 10 }).toBe(true)
  const text = document.querySelector('.page')?.textContent?.trim()
  if (!text) faults.push('The page is blank.')
  const leak = text?.match(
    /.{0,12}(undefined|NaN|Invalid Date|\[object Object\]|Cannot (read|destructure)).{0,12}/,
  )
  if (leak) faults.push(`The page says “${leak[0]}”.`)
  const price = isEmptied && (document.querySelector('.page .price')?.textContent ?? text?.match(/¥ ?0/)?.[0])
  if (price) faults.push(`The page knows a price that nobody has told: ${price}.`)
  app.unmount()
  return faults
}

/** The one field without which the page breaks as well; all when it takes several. */
async function findCulprit(page: Page): Promise<string> {
  const fields = [...lost]
  for (const field of fields) {
    isLost = (one) => one === field
    if ((await findFaults(page)).length) return field
  }
  return fields.join(', ')
}

/** Opens all pages of these areas with answers of which about half the fields are null, and those of one thing with none. */
export async function openWithGaps(isMeant: (area: string) => boolean): Promise<void> {
  const pages = await listPages()
  const areas = [...new Set(pages.map(({ area }) => area))].filter(isMeant)
  // One test for many pages: to begin the stand-in's world anew for each would take longer than to open it.
  test.for(areas)(`${seed}: the pages of %s stand answers with gaps`, { timeout: 600_000 }, async (area) => {
    const broken: string[] = []
    for (const page of pages.filter((one) => one.area === area)) {
      isLost = isChosen
      lost = new Set()
      const faults = await findFaults(page)
      if (faults.length) broken.push(`${page.path} breaks without ${await findCulprit(page)}: ${faults[0]}`)
    }
    expect(broken).toEqual([])
  })

  const showsOneThing = ({ example }: Page) => /id=/i.test(example.query ?? '')
  test.for(areas)('the pages of %s draw nothing from an empty answer', { timeout: 600_000 }, async (area) => {
    isEmptied = true
    onTestFinished(() => {
      isEmptied = false
    })
    const broken: string[] = []
    for (const page of pages.filter((one) => one.area === area && showsOneThing(one))) {
      const faults = await findFaults(page)
      if (faults.length) broken.push(`${page.path}: ${faults[0]}`)
    }
    expect(broken).toEqual([])
  })
}
