import { expect, test } from 'vitest'
import { measureBoardPoster } from './boardPoster'
import { chooseSharedUrl, parseLegacySharePayload } from './sharePayload'

const site = 'https://www.paipan.example.com'
const action = (fields: unknown) =>
  `vexo://legacy-share?payload=${encodeURIComponent(JSON.stringify(fields))}`

test.each([
  ['a list', action([{ kind: 'page' }])],
  ['another kind', action({ kind: 'film' })],
  ['a foreign picture', action({ kind: 'save', imageUrl: 'https://other.host/a.png' })],
  ['too much', action({ kind: 'page', text: 'x'.repeat(6000) })],
  ['a second parameter', `${action({ kind: 'page' })}&x=1`],
  ['a bad escape', 'vexo://legacy-share?payload=%E0'],
])('a share with %s is refused', (_, url) => {
  expect(parseLegacySharePayload(url)).toBeUndefined()
})

test('secrets and addresses stay behind', () => {
  const sent = {
    kind: 'image',
    title: 'Password = 1',
    text: '看\n HTTP://a.b/c?d 这里',
    url: `${site}/order.php`,
  }
  expect(parseLegacySharePayload(action(sent))).toEqual({
    kind: 'image',
    title: '排盘分享',
    text: '看  [链接] 这里',
    url: '',
    imageUrl: '',
  })
})

test.each([
  ['/app_p2.php?id=7', '/guide.php', '/p2.php?id=7'],
  ['/bazi.php', '/guide.php', '/guide.php'],
  ['/bazi.php', '', '/bazi.php'],
  ['/vexoApp.php?token=secret', '', ''],
])('%s, naming "%s", shares "%s"', (own, named, shared) => {
  expect(chooseSharedUrl(site + own, named && site + named)).toBe(shared && site + shared)
})

test('a long screenshot is narrowed to fit a file of 4096 pixels', () => {
  const { ratio, ...sizes } = measureBoardPoster({ width: 600, height: 4200 }, 40)
  expect(sizes).toEqual({ boardWidth: 514, boardHeight: 3600, maskHeight: 1440, height: 3830 })
  expect([600, 3830].map((side) => Math.round(side * ratio))).toEqual([642, 4096])
})
