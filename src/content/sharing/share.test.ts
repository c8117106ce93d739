import { screen } from '@testing-library/dom'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { BrandConfig } from '@/core/config/brandConfig'
import { storeCurrentUser } from '@/core/session/session'
import { setNativeSharing } from '@/platform/sharing'
import { cutRoad } from '@/testing/cutRoad'
import { buildH5Link, findH5Link, shareViaSystem, useShareActions } from './share'
import '@/testing/screen'

beforeEach(() => {
  BrandConfig.h5Url = 'https://a.cn/h5//'
})
afterEach(() => {
  setNativeSharing({})
  vi.unstubAllGlobals()
})

test.each([
  ['/pkg-course/detail/index', { id: 12 }, 'https://a.cn/h5/pkg-course/detail/index?id=12'],
  [
    '//download/',
    { from: '', to: null, page: 0, 'a b': '论&语' },
    'https://a.cn/h5/download/?page=0&a%20b=%E8%AE%BA%26%E8%AF%AD',
  ],
  [undefined, undefined, 'https://a.cn/h5'],
])('the link to %s with %j is %s', async (page, query, link) => {
  expect(await buildH5Link(page, query)).toBe(link)
})

test('whoever shares waits for the public address, and hears when there is none', async () => {
  BrandConfig.h5Url = '/'
  expect(findH5Link('a')).toBe('')
  for (const _ of ['at first', 'when sent again']) cutRoad('GET /system/public/brand-config', 'there')
  expect(await shareViaSystem({ title: '论语' })).toBe(false)
  await screen.findByText('未配置 H5 公网地址，无法生成分享链接')
  expect(await buildH5Link('a')).toMatch(/^http.*\/h5\/a$/)
})

const works = async () => {}
const fails = async () => Promise.reject(new Error('share:fail'))
const isCancelled = async () => Promise.reject(Object.assign(new Error('share:fail'), { errCode: -2 }))
const isDismissed = async () => Promise.reject(new DOMException('', 'AbortError'))

test.each([
  ['the phone shares', works, fails, fails, true, 'phone'],
  ['the person cancels on the phone', isCancelled, works, works, false, 'phone'],
  ['the phone cannot, the browser shares', fails, works, fails, true, 'phone browser'],
  ['the person dismisses the browser’s sheet', undefined, isDismissed, works, false, 'browser'],
  ['neither can, and the link is copied', fails, fails, works, true, 'phone browser copy'],
  ['nothing works', undefined, undefined, fails, false, 'copy'],
])('%s', async (_, phone, browser, copy, result, asked) => {
  const log: string[] = []
  const logged = (name: string, way?: () => Promise<void>) =>
    way &&
    (() => {
      log.push(name)
      return way()
    })
  setNativeSharing({ shareWithSystem: logged('phone', phone) })
  vi.stubGlobal('navigator', {
    share: logged('browser', browser),
    clipboard: { writeText: logged('copy', copy) },
  })
  expect(await shareViaSystem({ title: '论语', url: 'https://a.cn/1' })).toBe(result)
  expect(log.join(' ')).toBe(asked)
})

test.each([
  ['/courses/12?from=a', '/courses/12?from=a&ref=7', 'from=a&ref=7'],
  ['/courses/12', '/courses/12?ref=7', 'ref=7'],
  ['/station?ref=s1', '/station?ref=s1', 'ref=s1'],
])('%s names who shared it', (path, chatPath, query) => {
  storeCurrentUser({ id: '7' })
  const share = useShareActions()
  expect(share.toAppMessage({ title: '论语', path }).path).toBe(chatPath)
  expect(share.toTimeline({ title: '论语', path }).query).toBe(query)
})
