import {
  calligrapherId,
  classicistId,
  geomancerId,
  memberId,
  poetId,
  practitionerId,
  readerId,
} from '@server/base/accounts'
import { fellows } from '@server/base/fellows'
import { daysAgo, newestFirst } from '@server/base/records'
import type { Question } from './questionRecord'

const offer = (
  circleId: string,
  answererId: string,
  priceCoin: number,
  peekPriceCoin: number,
  hours: number,
) => ({
  circleId,
  answererId,
  priceCoin,
  peekPriceCoin,
  hours,
})
const ziping = offer('101', practitionerId, 60, 6, 24)
const lunyu = offer('103', classicistId, 30, 3, 48)

type Row = ReturnType<typeof offer> &
  Pick<Question, 'askerId' | 'title' | 'question'> &
  Partial<Question> & { days: number; peekCount?: number }

const rows: Row[] = [
  {
    ...lunyu,
    days: 2.3,
    askerId: memberId,
    title: '“学而时习之”的“时”，是时常还是按时？',
    question: '孩子的课本注作“按时”，我从小记的却是“时常”。两种讲法各有出处吗？晨读时该照哪一种领？',
    answer:
      '两种都有来历。汉魏的旧注讲作在适当的时候温习，课本的“按时”由此而来；宋儒讲作随时温习，便是你记的“时常”。\n论先秦的用法，我偏向旧注：同在《学而》篇的“使民以时”，《孟子》的“斧斤以时入山林”，都指合宜的时候。宋儒是借这一句讲工夫不可间断，义理好，却未必是字的本义。\n给孩子讲，先照课本；再告诉他也有老先生读作“时常”，问他觉得哪一种更做得到。',
    peekCount: 12,
  },
  {
    ...ziping,
    days: 0.2,
    askerId: memberId,
    title: '生在乌鲁木齐，时柱要按真太阳时改吗？',
    question:
      '朋友的出生证写北京时间上午十点二十分。照钟表排是巳时，按经度折算却到了辰时。交命例时该用哪一个？',
  },
  {
    ...lunyu,
    days: 0.4,
    askerId: fellows[20].id,
    title: '“窃比于我老彭”，老彭是一个人还是两个人？',
    question: '本周读到《述而》首章。有的注说是商朝的贤大夫，有的说是老聃和彭祖，想知道各自的根据。',
  },
  {
    ...ziping,
    days: 0.55,
    askerId: fellows[6].id,
    title: '月令藏干都不透，格局怎么取？',
    question: '甲木生辰月，戊、乙、癸一个也没透，地支另有申、子。是照本气取财格，还是随三合取印？',
  },
  {
    ...ziping,
    days: 4.1,
    askerId: fellows[2].id,
    title: '夜里十一点半出生，日柱算哪一天？',
    question: '两个排盘工具给了我两个日柱，时柱倒是一样。是其中一个算错了吗？',
    answer:
      '都没有算错，是两派的约定不同。一派以子初换日，过了二十三点就用次日的日柱；一派分早子、夜子，零点以前日柱仍用当天，时干却照次日的子时来起。所以你看到日柱不同，时柱相同。\n先做一件事：把钟表时间折成出生地的真太阳时。若生在成都，要减去一个小时上下，落回亥时，争议就不存在了。折算之后仍在子时前半，就两盘并列，注明各用哪一派，不要挑一张看着顺眼的。',
    peekCount: 23,
  },
  {
    ...lunyu,
    days: 6.2,
    askerId: fellows[24].id,
    title: '“无友不如己者”，岂不是谁也交不到朋友？',
    question: '我只和胜过我的人交往，胜过我的人照这句话又不该理我。这个圈怎么解开？',
    answer:
      '这个疑问古人也有。曾子说“君子以文会友，以友辅仁”，交朋友着眼在自己肯不肯求益，不是给人排名次。\n要连着上一句“主忠信”读：所谓如不如，比的是忠信，不是才学地位。何况人各有所长，所以夫子又说“三人行，必有我师焉”。这句话防的是一种常见的毛病：专爱同不如自己的人相处，图一个被人奉承的舒服。',
    peekCount: 7,
  },
  {
    ...ziping,
    days: 8.3,
    askerId: memberId,
    isPublic: false,
    title: '自己的盘被说成“身弱”，是不是不好？',
    question: '有人看了我的八字，说身弱担不起财，劝我别换工作。这几天心里一直放不下。',
    answer:
      '强弱只是说日主得到的生扶多还是少，是分析的起点，不是好坏的评语，也与身体强弱无关。《子平真诠》说“八字用神，专求月令”，先看的是格局与配合；单凭“身弱”两个字就下结论，在命理自己的规矩里也站不住。\n换不换工作，请看新去处的事、人和待遇，再算一算手里的积蓄能撑几个月。这些你比任何看盘的人都清楚。',
  },
  {
    ...offer('105', calligrapherId, 20, 0, 24),
    days: 10.2,
    askerId: fellows[30].id,
    title: '小楷写到后半页就洇，是纸还是墨的缘故？',
    question: '用的是半生熟宣和瓶装墨汁，头几行还好，越往后笔画越胖。',
    answer:
      '同一张纸前好后坏，多半不怪纸。先看两处：一是中途涮过笔或添过水，笔根存的水慢慢渗下来，墨就淡了；二是手汗捂潮了下面要写的地方。\n涮笔后用废纸把笔根吸干，蘸墨只蘸前三分之一，腕下垫一张净纸。这样还洇，再换七八分熟的纸。',
  },
  {
    ...ziping,
    days: 11.4,
    askerId: memberId,
    isPublic: false,
    title: '能从八字看家中老人这次手术顺不顺利吗？',
    question: '外婆下个月做手术，家里人都不安心，想请老师看看。',
    declineReason:
      '生死疾病，本圈不断，八字也断不了。把担心的事一条条写下来去问主刀医生，会踏实得多。祝老人家平安。',
  },
  {
    ...offer('112', poetId, 25, 2, 48),
    days: 13.1,
    askerId: fellows[38].id,
    title: '《鹧鸪天》过片的两个三字句，一定要对仗吗？',
    question: '社课写到过片，怎么对都显得生硬。不对行不行？',
    answer:
      '宜对，不是非对不可。晏几道的“从别后，忆相逢”就只是顺着说下去，并不求工；不过名家之作，对的居多。\n平仄却不能让：通常作“平仄仄，仄平平”，后一句要押韵。先想清楚下片要转到哪里去，用这六个字把弯转过来；意思顺了，再看能不能对。',
    peekCount: 4,
  },
  {
    ...offer('102', geomancerId, 50, 5, 48),
    days: 15.3,
    askerId: readerId,
    title: '初学奇门，先学拆补还是置闰？',
    question: '同一个时辰，两种定局法有时排出不同的局，不知道该先跟哪一种。',
  },
  {
    ...offer('106', practitionerId, 200, 6, 24),
    days: 46.9,
    askerId: readerId,
    title: '起卦遇到两个爻同时动，该看哪一条爻辞？',
    question: '一个动爻我会看，两个以上就乱了，两条爻辞的意思还常常相反。有没有通行的办法？',
    answer:
      '最通行的是朱子《易学启蒙》的办法：六爻不变，看本卦卦辞；一爻变，看本卦这一爻；两爻变，看本卦这两爻，以上面一爻为主；三爻变，看本卦与之卦的卦辞；四爻变，看之卦两个不变的爻，以下面一爻为主；五爻变，看之卦不变的那一爻；六爻全变，乾坤看用九、用六，其余看之卦卦辞。\n这是后人整理出的条例，与《左传》里的筮例并不处处相合。两条爻辞相反时，不妨当作同一件事的前后两步来读。',
    peekCount: 9,
  },
]

export const firstQuestions = (): Question[] =>
  rows
    .map(({ days, hours, peekCount = 0, ...row }, place): Question => {
      const isOpen = days * 24 < hours && !row.declineReason
      const unanswered = isOpen ? 'PENDING' : 'REFUNDED'
      const peekers = fellows.filter(({ id }) => id !== row.askerId).slice(0, peekCount)
      return {
        id: String(9701 + place),
        images: [],
        isPublic: true,
        status: row.answer ? 'ANSWERED' : unanswered,
        answeredAt: row.answer && daysAgo(days - 0.2),
        peeks: peekers.map(({ id }, index) => ({
          userId: id,
          createdAt: daysAgo((days - 0.2) / (index + 2)),
        })),
        createdAt: daysAgo(days),
        expiresAt: daysAgo(days - hours / 24),
        ...row,
      }
    })
    .sort(newestFirst)
