import { afterEach, expect, test, vi } from 'vitest'

/** The settings as they are when the app is built this way. */
async function build(clientKey: string) {
  vi.resetModules()
  vi.stubEnv('VITE_CLIENT_KEY', clientKey)
  vi.stubEnv('VITE_CHANNEL_ID', 'official')
  vi.stubEnv('VITE_BUILD_NUMBER', '283')
  return import('./buildSettings')
}

afterEach(() => vi.unstubAllEnvs())

test('a build without a client key goes by its channel', async () => {
  const withKey = await build('  vexo-android-official ')
  expect(withKey.buildClientHeaders()['X-App-Client']).toBe('vexo-android-official')
  expect(withKey.buildClientIdentity()).toBe('vexo:vexo-android-official:283:0')

  const without = await build('  ')
  expect(without.buildClientHeaders()).not.toHaveProperty('X-App-Client')
  expect(without.buildClientIdentity()).toBe('vexo:official:283:0')
})

test('the caller has the last word on headers, however they are spelled', async () => {
  const { buildRequestHeaders } = await build('')
  expect(buildRequestHeaders()).not.toHaveProperty('Authorization')

  localStorage.setItem('auth_token', '"token"')
  expect(buildRequestHeaders().Authorization).toBe('Bearer token')
  const headers = new Headers(
    buildRequestHeaders({ authorization: 'Bearer own', 'Content-Type': 'text/csv' }),
  )
  expect([headers.get('Authorization'), headers.get('Content-Type')]).toEqual(['Bearer own', 'text/csv'])
})
