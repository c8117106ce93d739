import { buildBazhaiPath } from '@/charts/bazhai/bazhaiAddress'
import { buildRecordPath } from '@/charts/bazi/baziHistory'
import { buildChuanrenPath } from '@/charts/chuanren/chuanrenCast'
import { buildDaliurenPath } from '@/charts/daliuren/daliurenCast'
import { buildFeigongPath } from '@/charts/feigong/feigongCast'
import { buildHepanPath } from '@/charts/hepan/hepanParams'
import { buildJinkoujuePath } from '@/charts/jinkoujue/jinkoujueCast'
import { buildLijichiPath } from '@/charts/lijichi/lijichiHistory'
import { buildLiuyaoPath } from '@/charts/liuyao/liuyaoCast'
import { buildMeihuaPath } from '@/charts/meihua/meihuaCast'
import { buildNameAnalysisPath, buildNamingPath } from '@/charts/naming/namingRequests'
import { buildQimenPath } from '@/charts/qimen/qimenQuery'
import { buildYinpanPath } from '@/charts/qimen/yinpanParams'
import { buildQizhengPath } from '@/charts/qizheng/qizhengParams'
import { buildShanxiangPath } from '@/charts/shanxiang/shanxiangCast'
import { buildTaiyiPath } from '@/charts/taiyi/taiyiCast'
import { buildXiaochengtuPath } from '@/charts/xiaochengtu/xiaochengtuCast'
import { buildXiaoliurenPath } from '@/charts/xiaoliuren/xiaoliurenCast'
import { buildXuankongPath } from '@/charts/xuankong/xuankongHistory'
import { buildYangpanPath } from '@/charts/yangpan/yangpanInput'
import { buildYinpanMingliPath } from '@/charts/yinpanMingli/yinpanMingliCast'
import { buildZhugePath } from '@/charts/zhuge/zhugeOracle'
import { buildZiweiPath } from '@/charts/ziwei/ziweiInput'
import type { PagePath } from '@/core/navigation/pageRegistry'
import {
  type Fields,
  firstText,
  formatBirthText,
  joinTexts,
  preferStoredSummary,
  type RecordRule,
  toText,
} from './recordTexts'

export interface ChartToolEntry {
  key: string
  label: string
  storageKey: string
  /** The tool's input page, which opens for a record that has no link. */
  href: `/${PagePath}`
  title: RecordRule
  summary: RecordRule
  /** The tool's own link to a kept chart. It gets the parameters unchecked, and may throw. */
  reopen?: (params: never) => string
}

const fieldOr =
  (field: string, otherwise: string): RecordRule =>
  (params) =>
    firstText(params[field], otherwise)

const personName = fieldOr('name', '未命名')
const summaryOrMoment = preferStoredSummary(formatBirthText)
const juOrMoment: RecordRule = (params) => firstText(params.juLabel, formatBirthText(params))
const nameOf = (person: unknown) => (person as Fields | undefined)?.name
const genderMarks: Fields = { 女: '（女）', female: '（女）', 男: '（男）', male: '（男）' }

/** All tools that keep records on the device. Their order is that of the filters, and decides between equal times. */
export const chartToolRegistry: ChartToolEntry[] = [
  {
    key: 'bazi',
    label: '八字排盘',
    storageKey: 'vexo:bazi-history',
    href: '/pkg-paipan/bazi/index',
    title: personName,
    summary: formatBirthText,
    reopen: buildRecordPath,
  },
  {
    key: 'ziwei',
    label: '紫微斗数',
    storageKey: 'vexo:ziwei-history',
    href: '/pkg-paipan/ziwei/index',
    title: personName,
    summary: formatBirthText,
    reopen: buildZiweiPath,
  },
  {
    key: 'qimen',
    label: '奇门遁甲',
    storageKey: 'vexo:qimen-history',
    href: '/pkg-paipan/qimen/index',
    title: fieldOr('matter', '奇门起局'),
    summary: juOrMoment,
    reopen: buildQimenPath,
  },
  {
    key: 'yangpan',
    label: '阳盘命理',
    storageKey: 'vexo:yangpan-history',
    href: '/pkg-paipan/yangpan/index',
    title: personName,
    summary: juOrMoment,
    reopen: buildYangpanPath,
  },
  {
    key: 'xiaoliuren',
    label: '小六壬',
    storageKey: 'vexo:xiaoliuren-history',
    href: '/pkg-paipan/xiaoliuren/index',
    title: fieldOr('matter', '小六壬'),
    summary: (params) => firstText(params.palace, formatBirthText(params)),
    reopen: buildXiaoliurenPath,
  },
  {
    key: 'meihua',
    label: '梅花易数',
    storageKey: 'vexo:meihua-history',
    href: '/pkg-paipan/meihua/index',
    title: (params, record) => firstText(params.matter, record.matter, '梅花起卦'),
    summary: (params, record) => firstText(record.guaText, params.guaText, record.dateText, params.dateText),
    reopen: buildMeihuaPath,
  },
  {
    key: 'lijichi',
    label: '立极尺',
    storageKey: 'vexo:lijichi-records',
    href: '/pkg-paipan/lijichi/index',
    title: fieldOr('client', '立极尺'),
    summary: ({ dateText, shanxiang }) => joinTexts(' · ', dateText, shanxiang),
    reopen: buildLijichiPath,
  },
  {
    key: 'xingming',
    label: '姓名解析',
    storageKey: 'vexo:xingming-records',
    href: '/pkg-paipan2/xingming/index',
    title: fieldOr('name', '姓名'),
    summary: ({ score }) => (score ? `五格 ${score} 分` : '五格剖象'),
    reopen: buildNameAnalysisPath,
  },
  {
    key: 'qiming',
    label: '周易起名',
    storageKey: 'vexo:qiming-records',
    href: '/pkg-paipan2/qiming/index',
    title: ({ surname, gender }) => firstText(surname, '起名') + toText(genderMarks[toText(gender)]),
    summary: ({ birth, dateText }) => firstText(birth, dateText),
    reopen: buildNamingPath,
  },
  {
    key: 'shuzi',
    label: '数字能量',
    storageKey: 'vexo:shuzi-history',
    href: '/pkg-paipan2/shuzi/index',
    title: fieldOr('raw', '数字'),
    summary: ({ kindLabel, dateText }) => firstText(kindLabel, dateText),
  },
  {
    key: 'zhuge',
    label: '诸葛神数',
    storageKey: 'vexo:zhuge-history',
    href: '/pkg-paipan2/zhuge/index',
    title: fieldOr('input', '神数'),
    summary: ({ signNumber, dateText }) => (signNumber ? `第 ${signNumber} 签` : toText(dateText)),
    reopen: ({ input }: Fields) => (input ? buildZhugePath(toText(input)) : ''),
  },
  {
    key: 'hepan',
    label: '八字合盘',
    storageKey: 'vexo:hepan-records',
    href: '/pkg-paipan/hepan/index',
    title: ({ a, b }) => `${firstText(nameOf(a), '男方')} · ${firstText(nameOf(b), '女方')}`,
    summary: preferStoredSummary(({ scene }) => firstText(scene, '合婚参断')),
    reopen: buildHepanPath,
  },
  {
    key: 'liuyao',
    label: '六爻排盘',
    storageKey: 'vexo:liuyao-records',
    href: '/pkg-paipan2/liuyao/index',
    title: fieldOr('matter', '六爻起卦'),
    summary: summaryOrMoment,
    reopen: buildLiuyaoPath,
  },
  {
    key: 'bazhai',
    label: '八宅风水',
    storageKey: 'vexo:bazhai-records',
    href: '/pkg-paipan3/bazhai/index',
    title: fieldOr('customer', '宅主'),
    summary: preferStoredSummary(({ sitting }) => firstText(sitting, '八宅')),
    reopen: buildBazhaiPath,
  },
  {
    key: 'xuankong',
    label: '玄空飞星',
    storageKey: 'vexo:xuankong-records',
    href: '/pkg-paipan/xuankong/index',
    title: fieldOr('customer', '宅盘'),
    summary: preferStoredSummary(({ period, sitting }) =>
      joinTexts(' ', period ? `${period}运` : '', sitting),
    ),
    reopen: buildXuankongPath,
  },
  {
    key: 'yinpan',
    label: '阴盘奇门',
    storageKey: 'vexo:yinpan-records',
    href: '/pkg-paipan/yinpan/index',
    title: fieldOr('matter', '阴盘起局'),
    summary: summaryOrMoment,
    reopen: buildYinpanPath,
  },
  {
    key: 'yinpan-mingli',
    label: '命理奇门',
    storageKey: 'vexo:yinpan-mingli-history',
    href: '/pkg-paipan/yinpan-mingli/index',
    title: personName,
    summary: summaryOrMoment,
    reopen: buildYinpanMingliPath,
  },
  {
    key: 'qizheng',
    label: '七政四余',
    storageKey: 'vexo:qizheng-history',
    href: '/pkg-paipan/qizheng/index',
    title: personName,
    summary: summaryOrMoment,
    reopen: buildQizhengPath,
  },
  {
    key: 'daliuren',
    label: '大六壬',
    storageKey: 'vexo:daliuren-history',
    href: '/pkg-paipan/daliuren/index',
    title: fieldOr('matter', '大六壬课'),
    summary: summaryOrMoment,
    reopen: buildDaliurenPath,
  },
  {
    key: 'chuanren',
    label: '奇门穿壬',
    storageKey: 'vexo:chuanren-history',
    href: '/pkg-paipan/chuanren/index',
    title: fieldOr('topic', '起课'),
    summary: summaryOrMoment,
    reopen: buildChuanrenPath,
  },
  {
    key: 'feigong',
    label: '飞宫排盘',
    storageKey: 'vexo:feigong-history',
    href: '/pkg-paipan/feigong/index',
    title: fieldOr('topic', '飞宫'),
    summary: summaryOrMoment,
    reopen: buildFeigongPath,
  },
  {
    key: 'taiyi',
    label: '太乙神数',
    storageKey: 'vexo:taiyi-history',
    href: '/pkg-paipan/taiyi/index',
    title: fieldOr('topic', '太乙'),
    summary: summaryOrMoment,
    reopen: buildTaiyiPath,
  },
  {
    key: 'jinkoujue',
    label: '金口诀',
    storageKey: 'vexo:jinkoujue-history',
    href: '/pkg-paipan/jinkoujue/index',
    title: (params, record) => firstText(record.topic, params.topic, '金口诀'),
    summary: (params, record) => firstText(record.panText, record.dateText, formatBirthText(params)),
    reopen: buildJinkoujuePath,
  },
  {
    key: 'xiaochengtu',
    label: '小成图',
    storageKey: 'vexo:xiaochengtu-history',
    href: '/pkg-paipan/xiaochengtu/index',
    title: (params, record) => firstText(record.matter, params.matter, '小成图'),
    summary: (params, record) => firstText(record.guaText, record.dateText, formatBirthText(params)),
    reopen: buildXiaochengtuPath,
  },
  {
    key: 'shanxiang',
    label: '山向奇门',
    storageKey: 'vexo:shanxiang-history',
    href: '/pkg-paipan/shanxiang/index',
    title: (params, record) => firstText(record.name, params.name, '山向奇门'),
    summary: (params, record) => firstText(record.label, record.dateText, formatBirthText(params)),
    reopen: buildShanxiangPath,
  },
]
