import { beijingHour } from '@server/base/beijingTime'
import { academyId } from '@server/base/people'
import { landscape } from '@server/catalogue/landscape'
import { bazi, liuyao, stemsAndBranches } from './papers/charts'
import { daodejing, lunyuByHeart, lunyuEssays, lunyuMeanings, shijing, zhouyi } from './papers/classics'
import type { Contest, Round } from './records'

/** An hour of a day in Beijing, counted in days from today: each competition stands as it should whenever the server starts. */
const on = (day: number, hour: number) => new Date(beijingHour(day, hour)).toISOString()
const days = (first: number, last: number) => ({ startAt: on(first, 9), endAt: on(last, 21) })
const enrols = (first: number, last: number) => ({
  publishedAt: on(first, 9),
  registrationDeadline: on(last, 21),
})

const quizRules = '一、每轮只可交卷一次，到时自动交卷。\n二、多选题全对才得分；同分者，用时短的在前。'
const overallRule = '三、总榜先看走到哪一轮，再看那一轮的得分。'

function contest(id: string, rounds: Omit<Round, 'id'>[], fields: Omit<Contest, 'id' | 'rounds'>): Contest {
  return {
    id,
    level: 'S',
    organizerType: 'platform',
    format: 'QUIZ',
    scoringModel: 'A',
    entryFee: 0,
    rules: rounds.length > 1 ? `${quizRules}\n${overallRule}` : quizRules,
    coverImage: landscape(`competition-${id}`),
    rounds: rounds.map((round, index) => ({ ...round, id: `${id}-${index + 1}` })),
    ...fields,
  }
}

const byCircle = { level: 'B', organizerType: 'circle' }

// biome-ignore format: one round and one prize a line
export const firstCompetitions = (): Contest[] => [
  contest('7101', [
    { type: 'PRELIMINARY', title: '排盘十问', description: '报名后即可作答 · 限时 15 分钟，满 60 分当场发给证书', ...days(-6, 9), duration: 15, passMark: 60, paper: bazi },
  ], {
    title: '子平入门 · 随到随考', type: 'BAZI_PREDICT', ...enrols(-6, 8), maxParticipants: 200,
    description: '不问吉凶，只考基本功：年从哪一天换，月柱时柱怎样起，十神怎样定。十道题做完，就知道自己排的盘靠不靠得住。',
    rules: `${quizRules}\n三、交卷即出成绩与解析；前三名在赛期结束时确定。`,
    prizeConfig: [{ rank: 1, title: '榜首', description: '线装《子平真诠》一部' }],
  }),
  contest('7102', [
    { type: 'PRELIMINARY', title: '帖经', ...days(-9, -8), duration: 15, passCount: 20, paper: lunyuByHeart },
    { type: 'SEMIFINAL', title: '墨义', ...days(-1, 3), duration: 20, passCount: 8, paper: lunyuMeanings },
    { type: 'FINAL', title: '书院会讲', startAt: on(14, 14), endAt: on(14, 17), duration: 90, event: { title: '《论语》会试 · 八人会讲', ownerId: academyId, location: '明伦堂' } },
  ], {
    title: '《论语》会试', type: 'CLASSIC_RECITE', ...enrols(-30, -10), maxParticipants: 60,
    description: '“以文会友，以友辅仁。”仿唐人明经旧例，先帖经，再墨义，最后八人上白鹿书院，当面讲一章自己读得最久的《论语》。',
    prizeConfig: [
      { rank: 1, title: '状元', prize: 300_000, prizeItem: '歙砚一方' },
      { rank: 2, title: '榜眼', prize: 150_000, prizeItem: '大字本《论语集注》' },
      { rank: 3, title: '探花', prize: 80_000, prizeItem: '松烟手工墨' },
      { title: '优胜奖', prizeItem: '宣城紫毫小楷笔' },
    ],
  }),
  contest('7103', [
    { type: 'FINAL', title: '札记两篇', description: '一篇谈体会，一篇析章句，各 50 分', ...days(-2, 4), paper: lunyuEssays },
  ], {
    title: '论语晨读 · 读书札记征文', type: 'CLASSIC_RECITE', ...byCircle, scoringModel: 'C', ...enrols(-14, -3),
    description: '晨读了一整年，总有一两句话落到了自己身上。不必引经据典，把它写下来就好。',
    rules: '一、每篇以二百字以上为宜，须是本人所写。\n二、评审之前可以修改后重新提交，评分之后不再改动。',
    prizeConfig: [{ rank: 1, title: '首选', description: '周慎之手批札记一册' }],
  }),
  contest('7104', [
    { type: 'PRELIMINARY', title: '五千言', ...days(-7, -5), duration: 15, passCount: 6, paper: daodejing },
    { type: 'FINAL', title: '山中论道', startAt: on(3, 14), endAt: on(3, 17), duration: 120, event: { title: '《道德经》六人谈', ownerId: academyId, location: '前院讲堂' } },
  ], {
    title: '《道德经》问道赛', type: 'CLASSIC_RECITE', level: 'A', ...enrols(-24, -8),
    description: '线上十题取六人，入山当面论道。抽到哪一章便讲哪一章，讲完由其余五人发问。',
    totalPrize: 500_000,
  }),
  contest('7105', [
    { type: 'PRELIMINARY', title: '卦爻辞', ...days(-26, -24), duration: 15, passCount: 10, paper: zhouyi },
    { type: 'FINAL', title: '装卦', ...days(-19, -18), duration: 20, paper: liuyao },
  ], {
    title: '《周易》与六爻会试', type: 'LIUYAO', ...enrols(-45, -27),
    description: '先读经，再装卦。初赛考卦爻辞，决赛考八宫、世应、纳甲与六亲。',
    prizeConfig: [
      { rank: 1, title: '冠军', prize: 200_000, prizeItem: '蓍草五十茎' },
      { rank: 2, title: '亚军', prize: 100_000 },
      { rank: 3, title: '季军', prize: 50_000 },
    ],
  }),
  contest('7106', [
    { type: 'FINAL', title: '诗三百五问', ...days(5, 7), duration: 8, paper: shijing },
  ], {
    title: '《诗经》雅集邀请赛', type: 'POETRY', ...byCircle, ...enrols(-3, 4), inviteCode: 'GUANJU', maxParticipants: 30,
    description: '诗友之间的小聚，凭邀请码入席。五道题，一盏茶的工夫。',
    prizeConfig: [{ rank: 1, title: '诗魁', description: '手抄《关雎》小笺一幅' }],
  }),
  contest('7107', [
    { type: 'FINAL', title: '安星', ...days(8, 9), duration: 30 },
  ], {
    title: '紫微斗数安星小考', type: 'ZIWEI_DOUSHU', ...byCircle, ...enrols(-5, 6), maxParticipants: 12,
    description: '十二个座位，对应十二宫。不借工具，从定命宫、起五行局一直安到十四主星。',
  }),
  contest('7108', [
    { type: 'PRELIMINARY', title: '二十四山', ...days(16, 17), duration: 30, passCount: 12 },
    { type: 'FINAL', title: '看图辨形', ...days(23, 24), duration: 60 },
  ], {
    title: '罗盘与峦头研习赛', type: 'FENGSHUI', level: 'A', ...enrols(-2, 15), entryFee: 1990, requireIdentity: true,
    description: '初赛认盘面，决赛看赣南村落的测绘图，指出来龙、水口与朝案。',
    totalPrize: 360_000,
  }),
  contest('7109', [
    { type: 'FINAL', title: '定局排盘', ...days(3, 4), duration: 40 },
  ], {
    title: '奇门遁甲起局赛', type: 'QIMEN_DUNJIA', ...byCircle, ...enrols(-16, -2),
    description: '给出时辰，用拆补法定局，再排出地盘、天盘与八门。',
  }),
  contest('7110', [
    { type: 'FINAL', title: '干支五问', ...days(-62, -60), duration: 15, paper: stemsAndBranches },
  ], {
    title: '干支历法擂台', type: 'BAZI_PREDICT', ...enrols(-75, -63),
    description: '六十甲子是一切术数的字母表。这一场只考它。',
    prizeConfig: [{ rank: 1, title: '擂主', prize: 60_000 }],
  }),
]
