import type { BrowserContext, Disposable } from 'playwright-core'
import type { PageExample } from '../src/core/navigation/pageTable.ts'

/** Who visits when nobody is named. */
export const readerPhone = '13800000001'

/**
 * Has a browser begin as somebody who is signed in, on their kind of phone. Later pages find what they have left. The
 * result ends it, for whoever comes next.
 */
export async function beVisitor(
  context: BrowserContext,
  appAddress: string,
  { visitor = readerPhone, platform }: Omit<PageExample, 'query'>,
): Promise<Disposable> {
  const stored: Record<string, unknown> = platform ? { fake_platform: platform } : {}
  if (visitor !== 'guest') {
    const answer = await context.request.post(new URL('/api/v1/auth/login/phone', appAddress).href, {
      data: { phone: visitor, password: 'modeng123' },
      timeout: 120_000, // the first call waits until the server is compiled
    })
    const { data, message } = await answer.json()
    if (!data) throw new Error(`${visitor} cannot sign in: ${message}`)
    Object.assign(stored, {
      auth_token: data.accessToken,
      auth_refresh_token: data.refreshToken,
      userInfo: data.user,
    })
  }
  // To grant some is to deny all others, so the compass's sensors are named too.
  await context.grantPermissions(['camera', 'microphone', 'accelerometer', 'gyroscope', 'magnetometer'])
  return context.addInitScript(
    ({ visit, stored }) => {
      if (!location.protocol.startsWith('http') || localStorage.getItem('fake_visit') === visit) return
      for (const storage of [sessionStorage, localStorage]) storage.clear() // somebody may have been here before
      localStorage.setItem('fake_visit', visit)
      for (const [key, value] of Object.entries(stored)) localStorage.setItem(key, JSON.stringify(value))
    },
    { visit: crypto.randomUUID() as string, stored },
  )
}
