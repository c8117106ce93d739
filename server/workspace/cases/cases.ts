import { practitionerId } from '@server/base/accounts'
import { toBeijingDate } from '@server/base/beijingTime'
import { addPersonalData, recordsAboutOthers } from '@server/base/personalData'
import { daysAgo, keep } from '@server/base/records'
import type { OwnRecord } from '@server/workspace/privateRecords'
import type { CaseFields } from '@/workspace/cases/practitionerCase'

const firstCases: (Omit<CaseFields, 'occurredAt'> & { days: number })[] = [
  {
    days: 9,
    title: '读研还是换岗 · 先问想要什么',
    clientName: '温知夏',
    category: 'bazi',
    reportId: 'wr-3',
    summary: '她带着“哪条路更顺”来问。印星为用，又行乙酉运，断以先读书；学费、年限让她自己列表比。尚未回访。',
    tags: ['学业', '事业', '待验'],
    fee: 600,
  },
  {
    days: 20,
    title: '临溪茶室 · 门窗相冲',
    clientName: '陆听泉',
    category: 'fengshui',
    summary:
      '前门正对后窗，穿堂风大，茶席坐不住人。进门处加一道竹屏，茶席移到东墙下。回访说水凉得慢了，客人也坐得久了。',
    tags: ['商铺', '穿堂', '已回访'],
    fee: 2400,
  },
  {
    days: 112,
    title: '子午相冲 · 不以生肖断婚',
    clientName: '杨望山',
    category: 'hehun',
    summary:
      '男方属马，女方属鼠，长辈因年支相冲犹豫。两人日支卯戌六合，说明只看生肖不足为凭。两家已经议定婚期。',
    tags: ['年支相冲', '日支六合'],
    fee: 1000,
  },
  {
    days: 214,
    title: '问售房 · 应期断早了',
    clientName: '唐念慈',
    category: 'liuyao',
    summary:
      '妻财旬空，当时断出空即有买主，实际又等了两个月，降价才成交。漏看了财爻在月令休囚，往后先看旺衰，再论应期。',
    tags: ['旬空', '应期', '未验'],
    fee: 300,
  },
  {
    days: 4390,
    title: '入行头一单 · 话说得太满',
    clientName: '邻居何阿姨',
    category: 'liuyao',
    summary:
      '问走失的猫。断以就在近处，三天后果然在隔壁车棚找到。只是当时一口咬定，万一不中，她要空等；往后先说凭据，再留余地。',
    tags: ['失物', '已验'],
    fee: 0,
  },
]

export const cases = keep((): (CaseFields & OwnRecord)[] =>
  firstCases.map(({ days, ...fields }, index) => ({
    ...fields,
    id: `practice-case-${index + 1}`,
    userId: practitionerId,
    occurredAt: toBeijingDate(daysAgo(days)),
  })),
)
addPersonalData('notes', 'practiceCases', recordsAboutOthers(cases))

export const listCases = (userId: string) => cases.records.filter((one) => one.userId === userId)

export const countCases = (userId: string) => listCases(userId).length
