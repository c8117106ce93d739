import { expect, test } from 'vitest'
import { effectScope } from 'vue'
import { clearSession, setSessionTokens } from '@/core/session/session'
import { useTicket } from './useTicket'

test('a ticket ends with the next one, with the account and with the page', () => {
  const page = effectScope()
  const takeTicket = page.run(useTicket)!

  const first = takeTicket()
  const second = takeTicket()
  expect([first(), second()]).toEqual([false, true])

  setSessionTokens('the same account, renewed')
  expect(second()).toBe(true)

  clearSession()
  expect(second()).toBe(false)

  const third = takeTicket()
  page.stop()
  expect(third()).toBe(false)
})
