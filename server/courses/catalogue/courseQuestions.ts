import { fellows } from '@server/base/fellows'
import { daysAgo, keep } from '@server/base/records'

export interface Question {
  id: string
  courseId: string
  chapterId?: string
  userId: string
  question: string
  answer: string
  createdAt: string
}

const firstQuestions: [lessonId: string, question: string, answer?: string][] = [
  ['1001-4', '正官和七杀都是克我的，只差阴阳，为什么讲起来差那么多？'],
  [
    '1001-2',
    '立春当天出生，年柱算哪一年？',
    '看交节的时刻，不看日子。生在交节之前算上一年、丑月，之后算新的一年、寅月。',
  ],
  [
    '1001-3',
    '地支藏干一定要背吗？',
    '要背，但有窍门：子卯酉各藏一干，午亥各藏两干，其余都藏三干。先记本气，再记其余。',
  ],
  ['1002-1', '“不亦说乎”的“说”为什么读 yuè？', '“说”是“悦”的古字。先秦多写作“说”，后来才分出从心的“悦”。'],
  [
    '1003-1',
    '乾卦六爻之外，为什么还多一条“用九”？',
    '六十四卦里只有乾有用九、坤有用六。照朱熹的讲法，占得六爻皆变时，便看这一条。',
  ],
  [
    '1003-2',
    '“履霜，坚冰至”是说凶吗？',
    '爻辞没有说吉凶，只是提醒：踩到霜，就该想到冰。《文言》说“其所由来者渐矣”，要紧的是“渐”字。',
  ],
  [
    '1011-1',
    '帛书本为什么《德》篇在前？',
    '马王堆甲、乙两本都是《德》前《道》后，可见汉初有这样的次序。哪一种更早，学界还没有定论。',
  ],
  [
    '1003-8',
    '六十四卦都会讲到吗？',
    '会。依着卦序一卦一讲，现在讲到比卦，后面的陆续更新，买过的人不用再付钱。',
  ],
  [
    '1017-4',
    '八条目是哪八个？',
    '格物、致知、诚意、正心、修身、齐家、治国、平天下。前五个修自己，后三个推到别人身上。',
  ],
  [
    '1007-3',
    '点出来没有泡沫，怎么办？',
    '打不出泡沫，多半是茶粉不够细，或者水不够热。把茶粉再筛一遍，茶盏先用热水烫过，手腕来回快打，不要绕圈搅。',
  ],
  [
    '1007-1',
    '没有茶筅，能用打蛋器代替吗？',
    '可以先拿小号的打蛋器试手。它的丝粗，打出的沫也粗，留不久；喜欢上了再买一支茶筅。',
  ],
]

/** The newest first. */
export const courseQuestions = keep((): Question[] =>
  firstQuestions.map(([chapterId, question, answer = ''], place) => ({
    id: `question-${place + 1}`,
    courseId: chapterId.split('-')[0],
    chapterId,
    userId: fellows[20 + place].id,
    question,
    answer,
    createdAt: daysAgo(1 + place * 3),
  })),
)
