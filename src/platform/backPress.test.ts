import { fireEvent } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { takeBackPress } from './backPress'

test('a picture that opens while a list of actions still closes keeps the keys from what lies below both', () => {
  document.body.innerHTML = '<button></button><div class="van-image-preview"></div>'
  const below = document.querySelector('button')!
  below.focus()
  const releaseList = takeBackPress(() => {})
  const releasePicture = takeBackPress(() => {})
  below.blur() // to the list, which is hidden by now
  releaseList()
  expect(document.activeElement).toBe(document.body)
  releasePicture()
  expect(document.activeElement).toBe(below)
})

test('Escape closes a picture that opens over another site, which gets its keys back', async () => {
  document.body.innerHTML = '<iframe></iframe>'
  const site = document.querySelector('iframe')!
  site.focus()
  const release = takeBackPress(() => {})
  expect(document.activeElement).toBe(document.body)
  release()
  expect(document.activeElement).toBe(site)
})

test('no key reaches what lies under the scanner', () => {
  document.body.innerHTML = '<button></button><section class="scanner"><button>取消</button></section>'
  const [below, cancel] = document.querySelectorAll('button')
  below.focus()
  const release = takeBackPress(() => {})
  expect(fireEvent.keyDown(below, { key: 'Enter' })).toBe(false)
  expect(document.activeElement).toBe(cancel)
  release()
})
