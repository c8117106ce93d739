import { beijingNow } from '@server/base/beijingTime'
import { castBazi } from '@server/charts/engines/bazi/castBazi'
import { sampleBodies } from '@server/charts/engines/sampleBodies'
import { savedTools } from '@server/charts/savedTools'
import { readLibrary } from '@server/classics/quotations'
import { expect, test } from 'vitest'
import { houseTrigramOrder } from '@/charts/bazhai/eightMansions'
import type { WallClock } from '@/charts/calendar/wallClock'
import { isInterpretive, type ReportType, reportTypes } from '@/charts/reports/chartReport'
import { twentyFourMountains } from '@/charts/xuankong/flyingStars'
import { answerAbout } from './answers'
import { writeBook } from './book'
import { writers } from './writers'

const momentOf = (n: number): WallClock => ({
  ...{ year: 1930 + ((n * 7) % 95), month: 1 + ((n * 5) % 12), day: 1 + ((n * 11) % 28) },
  ...{ hour: (n * 7) % 24, minute: n % 60 },
})

/** Where the record that a page saves is not the engine's sample. */
const bodies: Record<string, (moment: WallClock, n: number) => object> = {
  ...sampleBodies,
  bazi: (moment, n) => ({ ...moment, gender: n % 2 ? '男' : '女' }),
  yangpan: (moment, n) => ({
    ...moment,
    panMethod: n % 3 ? 'zhuan' : 'fei',
    jigongMethod: n % 2 ? 'kungong' : 'yanggenyin',
  }),
  qimen: (moment, n) => ({
    ...moment,
    panMethod: n % 2 ? 'zhuan' : 'fei',
    matter: n % 3 ? '' : '考研能否录取',
  }),
  liuyao: (moment) => ({ ...moment, method: 'auto' }),
  jinkoujue: (moment, n) => ({ ...moment, difenMethod: 'number', difenNumber: n + 1 }),
  xuankong: ({ year }, n) => ({
    ...{ shan: twentyFourMountains[n % 24], xiang: twentyFourMountains[(n + 12) % 24] },
    ...{ year, period: 1 + (n % 9), tiGua: n % 5 === 0 },
  }),
  bazhai: ({ year, month, day }, n) => ({
    ...{ birthYear: year, birthMonth: month, birthDay: day },
    ...{ gender: n % 3 ? '男' : '女', zuoShan: houseTrigramOrder[n % 8] },
  }),
}

function write(tool: string, record: object, reportType: ReportType = 'general') {
  const body = { ...record }
  const chart = tool === 'bazi' ? castBazi(body) : savedTools[tool].cast(body)
  return writeBook({ tool, body, chart }, reportType, 0, '')
}

test.each(Object.keys(writers))(
  'any chart of %s gets five whole reports of its own, with exact quotations',
  async (tool) => {
    const library = await readLibrary()
    const texts = new Set<string>()
    for (let n = 0; n < 40; n++)
      for (const reportType of reportTypes) {
        const { content } = await write(tool, bodies[tool](momentOf(n), n), reportType)
        expect(JSON.stringify(content)).not.toMatch(/undefined|NaN|null|\[object|[：，]。|。。|：：/)
        const chapters = content.sections.filter(isInterpretive)
        expect(chapters.filter((chapter) => !chapter.content)).toEqual([])
        for (const { bookId, chapterId, content: words } of chapters.flatMap(({ references }) => references))
          if (bookId)
            expect(
              library.some(
                (one) => one.chapterId === chapterId && one.text.includes(words.replace('……', '')),
              ),
            ).toBe(true)
        texts.add(chapters.map((chapter) => chapter.content).join())
      }
    // Eight mansions know only 64 pairs of house and person, so some of them meet again.
    expect(texts.size).toBeGreaterThan(tool === 'bazhai' ? 120 : 170)
  },
)

const winterFire = { gender: '女', year: 1990, month: 1, day: 1, hour: 12 }
const july = { year: 2026, month: 7, day: 10, hour: 9 }

test.each<[string, object, ReportType, string[]]>([
  // 己巳 丙子 丙寅 甲午
  ['bazi', winterFire, 'general', ['丙火生于子月，正官格而身强', '丙火猛烈，欺霜侮雪', '调候少不得火']],
  ['bazi', winterFire, 'love', ['日支寅是夫妻宫', '官杀见于月支子正官']],
  [
    'liuyao',
    { ...july, method: 'coin', coins: '7,7,7,7,7,9', matter: '跳槽' },
    'general',
    ['取官鬼为用神，在四爻', '上九：亢龙有悔。'],
  ],
  // 天风姤 has no 妻财: 寅 lies hidden under the second line.
  ['liuyao', { ...july, method: 'coin', coins: '8,7,7,7,7,7' }, 'wealth', ['伏在二爻之下', '要等寅日']],
  [
    'meihua',
    { ...july, mode: 'manual', yaos: '111101', moving: '5' },
    'career',
    ['用克体', '火克金', '同人于门'],
  ],
  [
    'liuyao',
    { ...july, method: 'coin', coins: '7,7,7,7,7,9', matter: '钥匙落在何处' },
    'general',
    ['按失物看', '取妻财为用神'],
  ],
  ['qimen', { ...july, matter: '远客何日可到' }, 'general', ['按行人看', '它代表行人']],
  // 乙亥 辛巳 辛亥 癸巳: the only metal of the branches is hidden in 巳.
  ['bazi', { gender: '女', year: 1995, month: 5, day: 20, hour: 9 }, 'general', ['根有而不深']],
  ['ziwei', { name: '林', gender: '女', y: 1990, m: 1, d: 1, hour: 12 }, 'wealth', ['太阴在本宫自化禄']],
  ['xuankong', { shan: '子', xiang: '午', year: 2020, period: 8 }, 'wealth', ['双星会向', '向星八白在正南']],
  [
    'bazhai',
    { birthYear: 1990, birthMonth: 6, birthDay: 1, gender: '女', zuoShan: '坎' },
    'love',
    ['艮命住坎宅，宅命不同组', '你的延年在西方'],
  ],
])('%s follows its school (%#)', async (tool, body, reportType, sayings) => {
  const text = JSON.stringify((await write(tool, body, reportType)).content)
  for (const saying of sayings) expect(text).toContain(saying)
})

test.each([
  ['我想换工作，合适吗', '', '事业与名位', '正官格'],
  ['通根和我的盘有什么关系？', '', '日主与性情', '像树有根'],
  ['格局与用神', '', '格局与用神', '要点'],
  ['接着讲讲「姻缘与相处」这一节', '', '姻缘与相处', '夫妻宫'],
  ['没看懂，再讲细一点', 's3', '格局与用神', '身强'],
  ['没看懂，再讲细一点', '', '', '日主与性情：'],
  ['这份报告说了什么', 's3', '', '事业与名位：'],
  ['我老公是什么样的人', '', '姻缘与相处', '夫妻宫'],
  ['我性格怎么样', 's3', '日主与性情', '要点'],
  ['这报告准不准', '', '', '说不尽一个人'],
  ['谢谢', 's3', '', '不客气'],
  ['我命好吗', '', '', '主线是：丙火生于子月'],
  ['什么时候转运', 's2', '大运与流年', '大运'],
  [`${beijingNow().year + 1}年适合换工作吗`, '', '大运与流年', `${beijingNow().year + 1} 年，`],
  ['今年适合换工作吗？', 's5', '大运与流年', `${beijingNow().year} 年，`],
  [`${beijingNow().year + 3}年怎么样`, '', '大运与流年', `${beijingNow().year + 3} 年，`],
  ['晚饭吃饺子还是面条', 's2', '', '不敢乱说'],
])('“%s” is answered from the section that it touches', async (question, sectionId, title, words) => {
  const answer = answerAbout(await write('bazi', winterFire), question, sectionId, [])
  expect(answer).toMatchObject({ sectionTitle: title, answer: expect.stringContaining(words) })
})
