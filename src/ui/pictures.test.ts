import { fireEvent } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import { type Component, h } from 'vue'
import { networkChanged } from '@/platform/network'
import { showPage } from '@/testing/showPage'
import AppPicture from './AppPicture.vue'
import QrCode from './QrCode.vue'
import SmartCover from './SmartCover.vue'

test.each<[string, Component]>([
  ['a picture', AppPicture],
  ['a cover', SmartCover],
])('%s that failed offline is tried again with the next connection', async (_, picture) => {
  await showPage(() => () => h(picture, { src: '/lamp.jpg' }))
  const findImage = () => document.querySelector('img')
  fireEvent.error(findImage()!)
  await expect.poll(findImage).toBeNull()
  networkChanged.emit('wifi')
  await expect.poll(findImage).not.toBeNull()
})

test('a text that is too long for a code is told of, and a short one is not', async () => {
  const pen = {
    scale() {},
    getTransform: () => ({ a: 1, e: 0, f: 0 }),
    save() {},
    resetTransform() {},
    restore() {},
  }
  const shapes = { beginPath() {}, roundRect() {}, fill() {}, fillRect() {} }
  vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue({ ...pen, ...shapes } as never)
  const onFailed = vi.fn()
  await showPage(() => () => ['a', 'a'.repeat(9000)].map((text) => h(QrCode, { text, onFailed })))
  expect(onFailed).toHaveBeenCalledOnce()
})
