import { describe, expect, test } from 'vitest'
import { findEnvironment, thisBuild, validateClientConfig } from './clientConfigAnswer'
import { defaultPresentation } from './presentationConfig'

const scope = { applicationId: thisBuild.applicationId, channelId: thisBuild.channelId }
const answer = { schemaVersion: 1, environment: 'staging', scope }
const read = (changes: object, build: object = {}) =>
  validateClientConfig({ ...answer, ...changes }, { ...thisBuild, ...build })

test.each([
  ['a development build', {}, { environment: 'development' }, true],
  ['another environment', {}, { environment: 'production' }, false],
  ['an unknown environment', { environment: 'test' }, {}, false],
  ['another schema', { schemaVersion: 2 }, {}, false],
  ['a foreign scope', { scope: { ...scope, channelId: 'other' } }, { clientKey: 'key' }, false],
  ['no scope', { scope: undefined }, { clientKey: 'key' }, false],
  ['no scope and no client key', { scope: undefined }, { clientKey: '' }, true],
])('%s: accepted %4$s', (_, changes, build, isAccepted) => {
  expect(Boolean(read(changes, { environment: 'development', ...build }))).toBe(isAccepted)
})

test.each([null, [], 'text'])('%j is no configuration', (value) => {
  expect(validateClientConfig(value)).toBeUndefined()
})

test.each([
  [10, 30],
  [99999, 3600],
  [' 120 ', 120],
  [45.5, 46],
  [undefined, 60],
  ['soon', 60],
  [null, 30],
])('a time-to-live of %j reads as %j', (cacheTtlSeconds, expected) => {
  expect(read({ cacheTtlSeconds })?.cacheTtlSeconds).toBe(expected)
})

test('members that are not as they should be are left out one by one', () => {
  const config = read({
    revision: 'not <allowed>',
    generatedAt: 5,
    features: { shop_checkout: true, live_start: 'true', Big: true, client_emergency_close: true },
    operations: { shop_checkout: 'OPEN', live_start: 'CLOSED', X: 'OPEN' },
    maintenance: { enabled: 'true' },
    ui: {
      home: { bigCardInterval: 99 },
      agentCard: { categoryColors: { 命理: 'g-red', 风水: 'red', 文案生成: 'g-new' } },
    },
  })
  expect(config).toMatchObject({
    revision: 'unknown',
    generatedAt: '',
    operations: { shop_checkout: 'OPEN' },
    maintenance: { enabled: false },
    ui: { presentation: defaultPresentation, home: { bigCardInterval: 30 } },
  })
  expect(Object.keys(config?.operations ?? {})).toHaveLength(1)
  const on = Object.entries(config?.features ?? {}).filter(([, value]) => value)
  expect(on.map(([name]) => name)).toEqual(['shop_checkout', 'client_emergency_close'])
  expect(config?.ui.agentCard.categoryColors).toEqual({
    文案生成: 'g-new',
    分析报告: 'g-analyze',
    古籍查询: 'g-classic',
    办公效率: 'g-office',
    命理: 'g-red',
  })
})

test.each([
  ['https://pre.api.example.com', 'staging'],
  ['https://API.example.com', 'production'],
  ['http://localhost', 'development'],
])('the server at %s is for %s', (origin, environment) => {
  expect(findEnvironment(origin, 'pre.api.example.com', 'api.example.com')).toBe(environment)
})

describe('the presentation', () => {
  const notice = { id: 'spring', type: 'notice', title: '立春' }
  const present = (changes: object) =>
    read({ ui: { presentation: { schemaVersion: 1, ...changes } } })?.ui.presentation
  const onHome = (...modules: object[]) => ({ pages: { home: modules } })

  test('keeps what is right and leaves out what this version does not know', () => {
    const mall = { id: 'mall', visible: false, order: 3, label: '书坊' }
    const banner = { id: 'fair', type: 'banner', imagePath: '/assets/2026/fair.webp', columns: 4 }
    expect(
      present({
        entries: [mall, { ...mall, id: 'garden' }],
        navigation: [{ id: 'discover', visible: true, order: 0 }],
        homeChannels: ['hot', 'recommend'],
        pages: {
          home: [notice, { ...banner, entries: ['mall', 'garden'] }, { id: 'x', type: 'game', more: 1 }],
          garden: 'anything',
        },
      }),
    ).toEqual({
      schemaVersion: 1,
      entries: [mall],
      navigation: [{ id: 'discover', visible: true, order: 0 }],
      homeChannels: ['hot', 'recommend'],
      pages: {
        home: [
          { ...notice, text: '', entries: [] },
          { ...banner, title: '', text: '', entries: ['mall'] },
        ],
      },
    })
  })

  test.each([
    ['an unknown member', { theme: 'red' }],
    ['another schema', { schemaVersion: 2 }],
    ['five channels', { homeChannels: ['hot', 'local', 'following', 'recommend', 'hot'] }],
    ['a channel twice', { homeChannels: ['hot', 'hot'] }],
    ['an unknown channel', { homeChannels: ['cold'] }],
    ['no channel', { homeChannels: [] }],
    [
      'an entry twice',
      {
        entries: [
          { id: 'mall', visible: true, order: 1 },
          { id: 'mall', visible: true, order: 2 },
        ],
      },
    ],
    ['an order beyond 100', { entries: [{ id: 'mall', visible: true, order: 101 }] }],
    ['an entry without visibility', { entries: [{ id: 'mall', order: 1 }] }],
    ['a label with markup', { entries: [{ id: 'mall', visible: true, order: 1, label: '<b>书坊</b>' }] }],
    ['a banner without a picture', onHome({ id: 'fair', type: 'banner' })],
    ['a picture from elsewhere', onHome({ ...notice, imagePath: '//evil.example/a.png' })],
    ['a title of two lines', onHome({ ...notice, title: '立春\n雨水' })],
    ['a module twice', onHome(notice, notice)],
    ['a module with a capital id', onHome({ ...notice, id: 'Spring' })],
    ['a module that leads nowhere', onHome({ ...notice, targetEntryId: 'garden' })],
    ['six columns', onHome({ ...notice, columns: 6 })],
    [
      'thirteen modules',
      onHome(...Array.from({ length: 13 }, (_, index) => ({ ...notice, id: `m${index}` }))),
    ],
  ])('%s makes it the default one', (_, changes) => {
    expect(present({ entries: [{ id: 'live', visible: false, order: 1 }], ...changes })).toEqual(
      defaultPresentation,
    )
  })
})
