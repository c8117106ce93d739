import { screen } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import { openMirroredFrame } from './frames'
import { toFetchableUrl } from './siteMirror'
import '@/testing/screen'

test('a document hears no script before the preload', async () => {
  const url = 'https://www.paipan.example.com/guide.php'
  const answer = new Response('<p>旧站</p>', { headers: { 'Content-Type': 'text/html' } })
  Object.defineProperty(answer, 'url', { value: new URL(toFetchableUrl(url), location.origin).href })
  vi.spyOn(globalThis, 'fetch').mockResolvedValue(answer)
  const view = openMirroredFrame({
    url,
    place: document.body,
    title: '旧版排盘',
    preload: 'window.heard = ["preload"]',
    onLoaded() {},
    onError() {},
  })
  const frame = await screen.findByTitle<HTMLIFrameElement>('旧版排盘')
  const heard = () => (frame.contentWindow as unknown as { heard?: string[] }).heard

  view.evaluate('window.heard = ["too early"]')
  expect(heard()).toBeUndefined()
  frame.dispatchEvent(new Event('start'))
  view.evaluate('window.heard.push("later")')
  expect(heard()).toEqual(['preload', 'later'])
})
