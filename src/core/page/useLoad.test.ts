import { expect, test, vi } from 'vitest'
import { clearSession } from '@/core/session/session'
import { useLoad } from './useLoad'

test('a page whose session ends while it loads asks once more, and never waits for ever', async () => {
  const fetch = vi.fn(async () => 'for visitors')
  fetch.mockImplementationOnce(async () => {
    clearSession()
    return 'private'
  })
  const { content, isLoading, error, load } = useLoad<string, undefined>(fetch, undefined)
  await load()
  expect([content.value, isLoading.value, fetch.mock.calls.length]).toEqual(['for visitors', false, 2])

  fetch.mockImplementationOnce(async () => {
    clearSession()
    throw new Error('登录账号已变更，请重新操作')
  })
  await load()
  expect([error.value, isLoading.value]).toEqual(['登录账号已变更，请重新操作', false])
})

test('what one person has loaded is never shown to the next', async () => {
  const fetch = vi.fn(async () => 'private')
  const { content, load } = useLoad<string, undefined>(fetch, undefined)
  await load()
  clearSession()
  fetch.mockRejectedValueOnce(new Error('服务繁忙'))
  await load()
  expect(content.value).toBeUndefined()
})
