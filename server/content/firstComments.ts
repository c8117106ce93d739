import { practitionerId, readerId } from '@server/base/accounts'
import {
  authors,
  banshan,
  chengBoheng,
  guHuaizhi,
  luZhibai,
  suMing,
  wuLi,
  zhouWanqing,
} from '@server/base/authors'
import { sowComments, type TalkRow } from './comments'

const reader = { id: readerId }
const practitioner = { id: practitionerId }

const longStory =
  '祖母在世时，冬至这天不许我们出门。她说不上来为什么，只说“今天太阳最小，要陪一陪它”。我们就围着炉子剥花生，壳扔进火里，噼啪一声，她便说一句吉利话。后来读到“先王以至日闭关，商旅不行”，才知道她说的和书里写的是一件事。她不识字，一辈子没听过复卦，可是她把那一点阳气护得好好的，一直护到我们都长大。谢谢这篇文章，让我又坐回那个炉子旁边。'

/** Under the article about the winter solstice, the newest first. */
const solsticeTalk: TalkRow[] = [
  [
    luZhibai,
    '有人问冬至要不要进补。脾胃弱的，先把晚饭提前一个钟头，比什么都补。',
    486,
    [reader, '提前了三天，早上果然是饿醒的。', 62, [luZhibai, '早上饿醒，说明昨晚吃对了。', 20]],
  ],
  [reader, longStory, 324],
  [
    zhouWanqing,
    '“冬至添一线”，杜甫写作“刺绣五纹添弱线”。一根线的长短，他也记得。',
    210,
    [
      banshan,
      '今天才知道这一句说的是白昼。',
      35,
      [zhouWanqing, '是啊，绣娘量的是光。', 51, [banshan, '抄下来了。', 12]],
    ],
    [guHuaizhi, '《岁时记》里还有用红线量日影的，可以对着看。', 44],
    [suMing, '所以冬至的茶，也该晚一点收。', 18],
  ],
  [
    chengBoheng,
    '复卦之妙在“七日来复”。剥尽了，还要走过一个坤，才轮到它。急不得。',
    178,
    [practitioner, '程老师，今晚的直播会讲这个吗？', 9],
  ],
  [wuLi, '写了九个字：亭前垂柳珍重待春风。每字九画，一天一画，写完正好出九。', 265],
  [practitioner, '从命理说，子月一阳生，壬癸之中藏着丙丁的消息。', 97],
  [suMing, '煮了一锅赤豆粥。据说共工的不才子怕赤豆，我看他是怕太甜。', 143],
]

const shortNotes = [
  '收藏了，周末慢慢读。',
  '读完把手机放下，去窗前站了一会儿。',
  '第三段想抄下来贴在案头。',
  '以前总觉得古文隔着一层，今天薄了一点。',
  '转给了我爸，他回了一个拇指。',
  '读了两遍，第二遍才看见妙处。',
  '路上听人提起，回来补课。',
  '抄到一半，茶凉了也没觉得。',
]

const solsticeNotes = [
  '念给女儿听，她问太阳会不会冷。',
  '值夜班的人路过，冬至安康。',
  '北边已经零下二十度了，读着倒暖和。',
  '“它自己会长”，这一句真好。',
  '原来闭关是这个意思。',
  '我们这里吃饺子，南方的同学说他们吃汤圆。',
  '头一回知道“至”是到了头的意思。',
  '想带孩子在阳台上立根竹竿，量一量中午的影子。',
  '十二个卦排成一圈，一下子就记住了。',
  '九九消寒图已经描好第一笔。',
  ...shortNotes,
]

const learnersNotes = [
  '原来“习”字里有一双翅膀。',
  '女儿学走路那阵子，也是这样扑腾的。',
  '“时习”不是天天背书，是得空就飞一飞。',
  '难怪一学就会的，总是记不牢。',
]

const passersBy = [reader, practitioner, ...authors].filter((one) => one !== luZhibai)
/** Things that begin at different notes are not all answered by the same person first. */
const makeNotes = (count: number, first = 0, notes = shortNotes): TalkRow[] =>
  Array.from({ length: count }, (_, offset) => first + offset).map((index) => [
    passersBy[(index * 5) % passersBy.length],
    notes[index % notes.length],
    (index * 7) % 23,
  ])

sowComments(
  { targetType: 'ARTICLE', targetId: '2001' },
  [...solsticeTalk, ...makeNotes(18, 0, solsticeNotes)],
  1,
  { pinFirst: true },
)
sowComments({ targetType: 'ARTICLE', targetId: '2002' }, makeNotes(4, 0, learnersNotes), 4)
sowComments({ targetType: 'POST', targetId: '7001' }, makeNotes(3, 5), 0.2)
