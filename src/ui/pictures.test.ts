import { fireEvent } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { type Component, h } from 'vue'
import { networkChanged } from '@/platform/network'
import { showPage } from '@/testing/showPage'
import AppPicture from './AppPicture.vue'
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
