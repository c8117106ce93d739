import {
  classicistId,
  geomancerId,
  poetId,
  practitionerId,
  readerId,
  teaMasterId,
} from '@server/base/accounts'
import { chengBoheng, guHuaizhi } from '@server/base/authors'
import { fellows } from '@server/base/fellows'
import { sowLedger } from '@server/base/ledger'
import { daysAgo } from '@server/base/records'
import type { Bounty } from './bountyRecord'

type Given = Pick<Bounty, 'title' | 'description' | 'bountyCoin' | 'category' | 'status' | 'askerId'> &
  Partial<Pick<Bounty, 'answererId' | 'answer'>> & { days: number }

const given: Given[] = [
  {
    title: '晚上十一点半出生，日柱该算当天还是第二天？',
    description:
      '两个排盘工具给了我不同的日柱，一个说过了子初就换日，一个分早子时和夜子时。想知道两种算法各自的依据，初学的人该从哪一种。',
    bountyCoin: 100,
    category: 'BAZI',
    status: 'OPEN',
    askerId: fellows[0].id,
    days: 0.1,
  },
  {
    title: '“学而时习之”的“时”，是时常还是按时？',
    description:
      '课本注作“按时”，小时候老师却讲成“时常”。孩子问起来，我答不上。历代注家是怎么分的，哪一说更近原意？',
    bountyCoin: 50,
    category: 'GENERAL',
    status: 'OPEN',
    askerId: fellows[9].id,
    days: 0.3,
  },
  {
    title: '高层住宅定坐向，看单元门、入户门还是阳台？',
    description:
      '住十七楼，单元门朝北，入户门朝西，阳台朝南。三本书给了三个说法，想请教各派取向的道理，不求断吉凶。',
    bountyCoin: 200,
    category: 'FENGSHUI',
    status: 'CLAIMED',
    askerId: fellows[4].id,
    answererId: geomancerId,
    days: 0.4,
  },
  {
    title: '命宫没有主星，“借对宫”究竟借些什么？',
    description:
      '排出来命宫是空的，书上只说借迁移宫的星来看。是只借主星，还是连辅星、四化一起借？本宫原有的小星又怎么算？',
    bountyCoin: 100,
    category: 'ZIWEI',
    status: 'ANSWERED',
    askerId: poetId,
    answererId: practitionerId,
    answer:
      '通行的做法是把对宫的主星借入本宫，生年四化附在星上，随星一起看。本宫原有的辅星、煞星照旧算数，而且因为没有主星，它们的性情显得更直接。\n辅星借不借，各家不同：有的整宫借入，有的只借主星。初学宜先守一家，再合三方四正来看。空宫不是坏命，只是说此人受环境的影响更多些。',
    days: 1.2,
  },
  {
    title: '想在婚书上写一句《诗经》，除了“执子之手”还有什么？',
    description: '听说“执子之手”出自写征夫的诗，想换一句本来就写夫妻日常的，不要太生僻，长辈也能读懂。',
    bountyCoin: 80,
    category: 'LOVE',
    status: 'ANSWERED',
    askerId: fellows[17].id,
    answererId: readerId,
    answer:
      '推荐《郑风·女曰鸡鸣》：“宜言饮酒，与子偕老。琴瑟在御，莫不静好。”全诗是夫妻天亮前的一段对话，一个催起床，一个说天还没亮，写的正是过日子。\n若想更喜庆些，可用《周南·桃夭》的“之子于归，宜其室家”，那本来就是送嫁的歌。',
    days: 1.6,
  },
  {
    title: '问换工作得乾卦九四，“或跃在渊”是叫我跳还是不跳？',
    description:
      '手上有一个新机会，犹豫了半个月。起卦得乾之小畜，爻辞说“或跃在渊，无咎”，读来两头都通，想请人讲讲这个“或”字。',
    bountyCoin: 150,
    category: 'CAREER',
    status: 'SETTLED',
    askerId: fellows[22].id,
    answererId: chengBoheng.id,
    answer:
      '《文言》自己解过这个字：“或之者，疑之也，故无咎。”九四刚离下卦，未到五位，可进可退；无咎的缘故不在跳或不跳，而在肯迟疑、肯掂量。\n又说“或跃在渊，自试也”。所以不妨先试：把新去处的人与事问清楚，留着退路再动。卦不替人拿主意，去留还要看你自己的条件。',
    days: 4,
  },
  {
    title: '李清照“绿肥红瘦”，为什么历来都说好？',
    description:
      '给学生讲《如梦令》，只会说“用字新奇”，自己都觉得空。想要一个能在课堂上讲三分钟、孩子听得懂的说法。',
    bountyCoin: 60,
    category: 'GENERAL',
    status: 'SETTLED',
    askerId: poetId,
    answererId: guHuaizhi.id,
    answer:
      '可以分三步问学生。绿和红是什么？是叶与花，只说颜色，正是隔帘远望的样子。肥和瘦平常说谁？说人，于是海棠也像人一样经了一夜风雨。\n最后问：她看见了吗？没有。看见的卷帘人说“海棠依旧”，没看见的人却说“应是绿肥红瘦”。惦记着的人，比看见的人知道得多。',
    days: 6,
  },
  {
    title: '《茶经》说的“三沸”，今天烧水还用得上吗？',
    description:
      '陆羽讲鱼目、涌泉连珠、腾波鼓浪，说三沸以上水就老了。现在是泡茶不是煮茶，这套看水的办法还有意义吗？',
    bountyCoin: 50,
    category: 'GENERAL',
    status: 'SETTLED',
    askerId: fellows[30].id,
    answererId: teaMasterId,
    answer:
      '陆羽的三沸是煎茶的次序：一沸调盐，二沸舀出一瓢水、投茶末，三沸把那瓢水倒回止沸。今天不这样喝了，留下来的是看水知温的本事。\n细嫩的绿茶，水开后稍凉再冲；岩茶、普洱要滚水。至于“水老”，只要别反复久煮就好。',
    days: 9,
  },
  {
    title: '“民可使由之”一句，到底该在哪里断句？',
    description:
      '近来常见“民可，使由之；不可，使知之”的断法，说这才是孔子本意。古人也这样读过吗？有没有可靠的旁证？',
    bountyCoin: 120,
    category: 'GENERAL',
    status: 'SETTLED',
    askerId: fellows[12].id,
    answererId: classicistId,
    answer:
      '何晏、朱熹都读作“民可使由之，不可使知之”，新的断法是清末以来才有的，多半出于替孔子回护的好意。\n旁证有一条很硬：郭店楚简《尊德义》有“民可使道之，而不可使知之”，中间多一个“而”字，新断法便读不通。意思不妨再议，句读还是从旧为妥。',
    days: 13,
  },
]

export const firstBounties = (): Bounty[] =>
  given.map(({ days, answererId = '', ...bounty }, index) => ({
    ...bounty,
    id: String(9601 + index),
    answererId,
    images: [],
    createdAt: daysAgo(days),
    ...(bounty.status === 'CLAIMED' && { lockExpireAt: daysAgo(-0.3) }),
    ...(bounty.answer && { answeredAt: daysAgo(days - 0.2), answerImages: [] }),
  }))

sowLedger(poetId, 'coin', [[7, 320, 'coin_recharge', '国学币充值']])
for (const { askerId, answererId = '', status, days, bountyCoin, title } of given) {
  if (askerId === poetId)
    sowLedger(askerId, 'coin', [[days, -bountyCoin, 'bounty_hold', `悬赏托管：${title}`]])
  if (status === 'SETTLED')
    sowLedger(answererId, 'coin', [[days - 0.5, bountyCoin, 'bounty_reward', `悬赏所得：${title}`]])
}
