import { expect, test } from 'vitest'
import { buildTodayAlmanac } from './todayAlmanac'

const describe = (...[year, month, day, hour, minute, second]: number[]) => {
  const almanac = buildTodayAlmanac({ year, month, day, hour, minute, second })
  const { name, range, ganzhi, god, luck } = almanac.currentHour
  return [
    almanac.ganZhiLine,
    `${almanac.jianChu} ${almanac.chongSha} ${almanac.caiShen} ${almanac.xiShen}`,
    [name, range, ganzhi, god, luck].join(' '),
    almanac.jieqiLine,
  ]
}

test.each([
  [
    [2024, 2, 10, 10, 30],
    [
      '岁次 甲辰年 丙寅月 甲辰日',
      '满日 冲狗 煞南 东北 东北',
      '巳时 09:00-11:00 己巳 明堂 good',
      '立春第6日 · 距雨水9日',
    ],
  ],
  [
    [2025, 6, 30, 12, 0],
    [
      '岁次 乙巳年 壬午月 庚午日',
      '建日 冲鼠 煞北 正东 西北',
      '午时 11:00-13:00 壬午 司命 good',
      '夏至第10日 · 距小暑7日',
    ],
  ],
  [
    // 立春 begins at 16:27, within the hour.
    [2024, 2, 4, 16, 30],
    [
      '岁次 癸卯年 乙丑月 戊戌日',
      '收日 冲龙 煞北 正北 东南',
      '申时 15:00-17:00 庚申 金匮 good',
      '立春第1日 · 距雨水15日',
    ],
  ],
  [
    [2024, 2, 9, 23, 5],
    [
      '岁次 甲辰年 丙寅月 甲辰日',
      '满日 冲狗 煞南 东北 东北',
      '子时 23:00-01:00 甲子 天牢 bad',
      '立春第6日 · 距雨水10日',
    ],
  ],
])('%j', (moment, texts) => {
  expect(describe(...moment)).toEqual(texts)
})

test('a term counts from its first whole minute', () => {
  const lines = Array.from(
    { length: 180 },
    (_, i) => describe(2024, 2, 4, 16, 26 + Math.floor(i / 60), i % 60)[3],
  )
  expect(new Set(lines)).toEqual(new Set(['大寒第15日 · 今日立春', '立春第1日 · 距雨水15日']))
})

test('the day decides what it suits and the gods of its hours', () => {
  const { yi, ji, hours } = buildTodayAlmanac(new Date(2024, 1, 10, 10, 30))
  expect([yi.join(' '), ji.join(' ')]).toEqual(['祈福 结亲 开市 纳财', '安葬 服药 栽种 下葬'])
  expect(hours.map(({ god }) => god).join(' ')).toBe(
    '天牢 玄武 司命 勾陈 青龙 明堂 天刑 朱雀 金匮 天德 白虎 玉堂',
  )
})
