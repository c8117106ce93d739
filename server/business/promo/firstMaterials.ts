import { stationMasterId } from '@server/base/accounts'
import type { PosterArt } from './materialPictures'

/** Prepared by the platform; each station gets it with its own name and code. */
export interface Material {
  id: string
  type: 'poster' | 'copy' | 'qrcode'
  title: string
  tags: string[]
  art?: PosterArt
  write?(stationName: string): string
}

export const materials: Material[] = [
  {
    id: 'friends',
    type: 'poster',
    title: '邀友共读',
    tags: ['读书会'],
    art: { verse: ['以文会友', '以友辅仁'], source: '论语·颜渊', paper: '#efe9da', ink: '#3f5a57' },
  },
  {
    id: 'first-step',
    type: 'poster',
    title: '入门第一课',
    tags: ['课程'],
    art: { verse: ['千里之行', '始于足下'], source: '道德经', paper: '#dfe5e4', ink: '#36506b' },
  },
  {
    id: 'tools',
    type: 'poster',
    title: '文房好物',
    tags: ['商品'],
    art: { verse: ['工欲善其事', '必先利其器'], source: '论语·卫灵公', paper: '#efe0cf', ink: '#7b4a36' },
  },
  { id: 'invitation', type: 'poster', title: '站长邀请函', tags: ['专属'] },
  {
    id: 'reading-together',
    type: 'copy',
    title: '约人读书',
    tags: ['品牌介绍'],
    write: (name) =>
      `《论语》开篇就说：「有朋自远方来，不亦乐乎？」\n一个人读经典，常常停在第三页；有人同读，才知道别人也卡在同一句。\n我在「${name}」挑了些自己读过的书和课，来坐坐。`,
  },
  {
    id: 'ten-minutes',
    type: 'copy',
    title: '每天十分钟',
    tags: ['课程推荐'],
    write: (name) =>
      `想读经典，又不知从哪一本起？不必列长书单，先跟一门入门课，每天十分钟。「${name}」首页有我选的几门，看看目录再决定。`,
  },
  {
    id: 'first-ink',
    type: 'copy',
    title: '初学写字',
    tags: ['文房商品'],
    write: (name) =>
      `初学写字，一支兼毫、一刀毛边纸就够了，好纸好墨留到手稳以后。要添什么，可以到「${name}」看看，拿不准就问我。`,
  },
  { id: 'code', type: 'qrcode', title: '分站推广码', tags: [] },
]

export const firstUses = () =>
  Object.entries({ friends: 14, 'first-step': 6, tools: 3, 'reading-together': 9, 'ten-minutes': 4 }).flatMap(
    ([materialId, count]) => Array.from({ length: count }, () => ({ userId: stationMasterId, materialId })),
  )
