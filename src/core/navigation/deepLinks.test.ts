import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { intentArrived, type LinkOptions, provideNativeExtensions } from '@/platform/native/extensions'
import { setPlatform } from '@/platform/system'
import { deepLinkToRoute, dispatchDeepLink, resumeDeepLinks, startDeepLinks } from './deepLinks'
import { currentPagePath, relaunchPage } from './navigation'

vi.mock('@/core/config/buildSettings', async (original) => ({
  ...(await original<typeof import('@/core/config/buildSettings')>()),
  apiOrigin: 'https://api.example.com',
  webBaseUrl: 'https://www.example.com/h5/',
}))
vi.mock('./navigation')

const web = 'https://www.example.com/h5'

test.each([
  [`${web}/`, '/pages/index/index'],
  [` HTTPS://API.example.com:443/h5/courses/7/?q=%E6%98%93&tokens=1#top `, '/courses/7?q=%E6%98%93&tokens=1'],
  [`${web}/%E6%98%93`, '/易'],
  [web, undefined],
  [`https://www.example.com:8443/h5/`, undefined],
  [`https://me@www.example.com/h5/`, undefined],
  [`https://www.example.com.evil.com/h5/`, undefined],
  [`http://www.example.com/h5/`, undefined],
  [`${web}/a%2fb`, undefined],
  [`${web}/a%2E`, undefined],
  [`${web}/a/../b`, undefined],
  [`${web}/a//b`, undefined],
  [`${web}/%E6`, undefined],
  [`${web}/a?%54oken=1`, undefined],
  [`${web}/a?refresh_token`, undefined],
  [`${web}/pkg-classics/shared-reading/invite?token=1`, '/pkg-classics/shared-reading/invite?token=1'],
  [`${web}/pkg-classics/shared-reading/invite?token=1&secret=2`, undefined],
  [`${web}/a?%E6=1`, undefined],
  [`${web}/`.padEnd(2049, 'a'), undefined],
  [42, undefined],
])('%s leads to %s', (link, route) => {
  expect(deepLinkToRoute(link)).toBe(route)
})

let entered: LinkOptions = {}
let launched: LinkOptions = {}
let intent = ''

beforeEach(() => {
  vi.useFakeTimers()
  vi.advanceTimersByTime(5000)
  vi.mocked(currentPagePath).mockReturnValue('/pages/index/index')
  vi.mocked(relaunchPage).mockReset()
  provideNativeExtensions({
    launch: {
      launchOptions: () => launched,
      enterOptions: () => entered,
      readIntentData: () => intent,
      clearIntentData: () => (intent = ''),
      launchArguments: () => '',
    },
  })
})
afterEach(() => {
  vi.useRealTimers()
  setPlatform('android')
})

const opened = () => vi.mocked(relaunchPage).mock.calls.splice(0).flat()

test('on Android a link may come late, is opened once, and again when it is followed anew', () => {
  startDeepLinks()
  vi.advanceTimersByTime(300)
  intent = `${web}/courses/7`
  vi.advanceTimersByTime(100)
  expect(opened()).toEqual(['/pkg-course/detail/index?id=7'])
  resumeDeepLinks()
  vi.advanceTimersByTime(5000)
  expect(opened()).toEqual([])

  intent = `${web}/courses/7`
  intentArrived.emit()
  vi.advanceTimersByTime(100)
  intent = `${web}/courses/7`
  intentArrived.emit()
  vi.advanceTimersByTime(100)
  expect(opened()).toEqual(['/pkg-course/detail/index?id=7'])
})

test('elsewhere the same link arriving at launch and at the first show is opened once', () => {
  setPlatform('ios')
  launched = { appLink: `${web}/nowhere` }
  entered = launched
  vi.mocked(currentPagePath).mockReturnValue('')
  startDeepLinks()
  resumeDeepLinks()
  vi.advanceTimersByTime(200)
  expect(opened()).toEqual([]) // the first page is still to come
  vi.mocked(currentPagePath).mockReturnValue('/pages/index/index')
  vi.advanceTimersByTime(100)
  expect(opened()).toEqual(['/pages/index/index'])

  dispatchDeepLink('lifecycle', { appScheme: `${web}/circles/1?handoff=x` })
  expect(opened()).toEqual(['/pkg-circle/circles/detail?id=1'])
})
