import { stationMasterId } from '@server/base/accounts'
import { fellows } from '@server/base/fellows'
import { daysAgo } from '@server/base/records'
import type { Station } from './stations'

export const firstOperatorId = '3f2a9c1e-77b0-4c1d-9e2f-0a1b2c3d4e5f'

export const plainLook = { logo: '', themeColor: '#C41E3A', intro: '', templateId: 'default' }

type Row = [code: string, name: string, age: number, daysLeft: number | undefined, intro: string]

/** The first is the operator's own; the others are his team, kept by the first of the fellows. */
const rows: Row[] = [
  ['XILING', '西泠墨灯分站', 520, 210, '孤山脚下的读书会，每月共读一部经典，也替书友挑课、选纸墨。'],
  ['TINGXUE', '听雪书房', 410, 320, '苏州的一间小书房，教孩子读诗，也陪大人写字。'],
  ['NANQIAO', '南乔讲易', 300, 65, '从卦画讲起，把《周易》一句一句读明白。'],
  ['FANGCUN', '方寸茶课', 190, 175, '一盏茶的工夫，讲一个节气。'],
  ['YIWEI', '一苇渡书站', 96, 269, '给刚入门的朋友开书单。'],
  ['SHIYU', '时雨学堂', 240, 125, '周末的《论语》亲子班。'],
  ['BAILU', '白露诗社', 395, -30, '每逢初一、十五，同题作诗。'],
  ['SHOUYI', '守一养生站', 2, undefined, ''],
]

export const firstStations = (): Station[] =>
  rows.map(([code, name, age, daysLeft, intro], place) => ({
    ...plainLook,
    id: String(9001 + place),
    userId: place ? fellows[place - 1].id : stationMasterId,
    operatorId: place ? firstOperatorId : undefined,
    name,
    code,
    intro,
    createdAt: daysAgo(age),
    expireAt: daysLeft === undefined ? undefined : daysAgo(-daysLeft),
  }))
