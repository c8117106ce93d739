import { expect, test } from 'vitest'
import { isTrustedLegacyPageUrl, normalizeLegacyShareUrl, validateLegacyChartUrl } from './addressRules'

const site = 'https://www.paipan.example.com'

test.each([
  ['HTTPS://M.Paipan.Example.NET:8443?x', true],
  ['https://paipan.example.com', true],
  ['https://paipan.example.com:x@other.host/', false],
  ['https://other.host\\.paipan.example.com/', false],
  ['https://someone@paipan.example.com/', false],
  ['https://a.b.paipan.example.com/', false],
  ['https://notpaipan.example.com/', false],
  ['https://paipan.example.com.other.host/', false],
  ['https://www.pay.example.com/', false],
  ['http://paipan.example.com/', false],
  ['about:blank', false],
])('%s belongs to the old site: %s', (url, isTrusted) => {
  expect(isTrustedLegacyPageUrl(url)).toBe(isTrusted)
})

test.each([
  ['https://WWW.PAY.EXAMPLE.COM/P1.PHP?id=a_1&ruid=7', true],
  [`${site}/p2.php?dateTime=2024-2-29+8%3A05&realTime=&way=`, true],
  [`${site}/p2.php?dateTime=2100-02-29T08:05`, false],
  [`${site}/p2.php?dateTime=%E0`, false],
  [`${site}/p1.php?way=1`, false],
  [`${site}/p1.php?id=1&id=2`, false],
  [`${site}/p1.php?id=1&`, false],
  [`${site}/p1.php?token=1`, false],
  [`${site}/p1.php?ruid=${'1'.repeat(21)}`, false],
  [`${site}/p1.php#x`, false],
  [`${site}/a/../p1.php`, false],
  [`${site}/%6Cogin.php`, false],
  [`${site}/app_LOGIN.php`, false],
  [`${site}/my.php`, false],
  [`${site}:443/p1.php`, false],
  [`${site}/`.padEnd(2049, 'a'), false],
  [site, false],
])('%s may leave the app: %s', (url, mayLeave) => {
  expect(validateLegacyChartUrl(url)).toBe(mayLeave ? url : '')
})

test('a picture is a plain file, and a result leaves under its public address', () => {
  const pictures = ['/a.JPG', '/a.png?id=1', '/a.svg'].map((file) =>
    validateLegacyChartUrl(site + file, true),
  )
  expect(pictures).toEqual([`${site}/a.JPG`, '', ''])
  expect(normalizeLegacyShareUrl(`${site}/app_p2.php?id=1`)).toBe(`${site}/p2.php?id=1`)
  expect(normalizeLegacyShareUrl(`${site}/app_p2.phpx`)).toBe(`${site}/app_p2.phpx`)
})
