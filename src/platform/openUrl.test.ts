import { expect, test, vi } from 'vitest'
import { openUrl, setAppOpener } from './openUrl'

test.each([
  ['alipays://platformapi/startapp', true],
  ['tel:4001234567', true],
  ['javascript:alert(1)', false],
  ['JavaScript:alert(1)', false],
  [' javascript:alert(1)', false],
  ['java\nscript:alert(1)', false],
  ['\u0001data:text/html,<script>', false],
  ['pages/index.html', false],
])('an app is asked for %j: %s', (address, isAsked) => {
  const [opener, onFailure] = [vi.fn(() => true), vi.fn()]
  setAppOpener(opener)
  openUrl(address, onFailure)
  expect([opener.mock.calls.length, onFailure.mock.calls.length]).toEqual(isAsked ? [1, 0] : [0, 1])
})
