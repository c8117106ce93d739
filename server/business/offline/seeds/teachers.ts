import {
  banshan,
  chengBoheng,
  guHuaizhi,
  heYiqin,
  luZhibai,
  suMing,
  wuLi,
  zhouWanqing,
} from '@server/base/authors'
import { calligrapherId, classicistId } from '@server/base/people'
import type { Teacher } from '../teachers'

// biome-ignore format: one teacher a line
const rows: [stationId: string, userId: string, isSigned: boolean, specialties: string, bio: string][] = [
  ['9808', classicistId, true, '论语 孟子 大学 朱子学', '讲《论语》二十年。每讲一章，先带大家把原文念三遍，再比较何晏与朱子的注，最后才说自己的看法。'],
  ['9808', calligrapherId, false, '楷书 颜体 小楷', '二王入手，颜柳立骨。课上示范得多，说得少，每人的日课都当面圈改。'],
  ['9808', guHuaizhi.id, true, '版本 句读', '每月上山两回，教人给没有标点的古书断句。'],
  ['9801', guHuaizhi.id, true, '版本 校勘 线装', '做古籍校勘二十年。带一本家里的旧书来，他能从纸、墨和讳字里讲出它的来历。'],
  ['9802', suMing.id, false, '点茶 岩茶 香事', '半年在武夷山做茶，半年在运河边教茶。'],
  ['9803', heYiqin.id, true, '古琴 减字谱 斫琴', '虞山琴人。教初学者先坐正、再松肩，头一个月只弹散音。'],
  ['9804', zhouWanqing.id, false, '唐诗 宋词 格律', '改诗只动一两个字，并且一定告诉你为什么。'],
  ['9805', wuLi.id, false, '隶书 汉碑 传拓', '日课《张迁碑》九年，写秃的笔都插在门口的缸里。'],
  ['9806', chengBoheng.id, true, '周易 系辞 筮法', '治易三十年，主张先认得字、读得通句子，再谈象数。'],
  ['9807', luZhibai.id, false, '内经 节气 导引', '中医文献出身，讲的是书里的起居之道，不作诊疗建议。'],
  ['9809', banshan.id, false, '抄经 小楷', '晨起抄经，暮时种菜。你写你的，写完他再看。'],
]

export const firstTeachers = rows.map(
  ([stationId, userId, isSigned, specialties, bio], index): Teacher => ({
    id: String(9881 + index),
    stationId,
    userId,
    isSigned,
    specialties: specialties.split(' '),
    bio,
  }),
)
