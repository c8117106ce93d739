import { fireEvent } from '@testing-library/dom'
import { expect, test } from 'vitest'
import './focus'

test.each([
  [0, false], // where the first has just taken a record out of its list
  [60, true],
])('the second of two quick taps, on a button %i px beside the first, counts: %s', (clientX, counts) => {
  document.body.innerHTML = '<button></button><button></button>'
  const [first, second] = document.querySelectorAll('button')
  fireEvent.click(first, { detail: 1 })
  expect(fireEvent.click(second, { detail: 2, clientX })).toBe(counts)
})
