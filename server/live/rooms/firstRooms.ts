import { calligrapherId, classicistId, geomancerId, practitionerId, teaMasterId } from '@server/base/accounts'
import { chengBoheng, heYiqin, luZhibai, qingnang, suMing, tingsong, zhouWanqing } from '@server/base/authors'
import { beijingHour, beijingNow } from '@server/base/beijingTime'
import { daysAgo } from '@server/base/records'
import { sampleStream } from '@server/catalogue/films'
import { landscape } from '@server/catalogue/landscape'
import { completeRoom, noFigures } from './blankRoom'
import type { NewRoom, Room } from './roomRecord'

const minutesAgo = (minutes: number) => daysAgo(minutes / 1440)

const onAir = (minutes: number, online: number, views: number, likes: number): Partial<Room> => ({
  status: 'LIVING',
  startTime: minutesAgo(minutes),
  seeded: { ...noFigures, online, peakOnline: online, views, likes },
})

/** At eight on the next evening that is still an hour away, or so many days later. */
function announced(days: number, bookings: number): Partial<Room> {
  const isTonightOver = beijingNow().hour >= 19
  const start = beijingHour(days + Number(isTonightOver), 20)
  return { startTime: new Date(start).toISOString(), seeded: { ...noFigures, bookings } }
}

function past(days: number, minutes: number, [views, peakOnline, likes, giftCoin]: number[]): Partial<Room> {
  const start = beijingHour(-days, 20)
  return {
    status: 'REPLAY',
    startTime: new Date(start).toISOString(),
    endTime: new Date(start + minutes * 60_000).toISOString(),
    seeded: { ...noFigures, views, peakOnline, likes, giftCoin },
  }
}

const chapters = (...marks: [minute: number, title: string, description: string][]) =>
  marks.map(([minute, title, description]) => ({ t: minute * 60, title, description }))

const lines = (...texts: string[]) => texts.join('\n')

// biome-ignore format: a table
const listRooms = (): NewRoom[] => [
  {
    title: '冬至一阳生：节气与养藏', hostId: luZhibai.id, circleId: '109', tags: ['节气养生', '起居'],
    description: '今夜只讲一件事：怎样好好睡觉',
    ...onAir(36, 1284, 3920, 8650), stream: { hls: sampleStream('plum'), streamMode: 'ORIGIN' },
  },
  {
    title: '围炉夜话：岩茶开汤', hostId: tingsong.id, circleId: '107', tags: ['茶事', '岩茶'],
    description: '牛栏坑、马头岩、倒水坑，三杯对喝',
    productIds: ['5013', '5014'], featuredProductId: '5013',
    ...onAir(72, 476, 2140, 3012), stream: { hls: sampleStream('kettle'), streamMode: 'ORIGIN' },
  },
  {
    title: '连线看盘：你带八字，我讲思路', hostId: practitionerId, circleId: '101', tags: ['命理八字', '八字排盘', '连麦'],
    description: lines(
      '不断吉凶，只说这张盘怎么读', '',
      '### 每张盘走三步', '1. 先看**月令**，定下寒暖燥湿', '2. 再看日主有没有根，有没有帮扶', '3. 最后才看大运往哪边走', '',
      '### 连线之前', '- 备好出生的年月日时和出生地', '- 只带自己的盘，不替别人问', '**不谈疾病与寿数，也不替你做决定。**',
    ),
    ...announced(0, 930),
  },
  {
    title: '复卦夜读', hostId: chengBoheng.id, circleId: '106', tags: ['易经国学', '易经入门', '共读'],
    description: lines(
      '“七日来复”，到底是哪七日', '',
      '### 今夜读三句', '1. 卦辞：**反复其道，七日来复**', '2. 《彖》：复，其见天地之心乎', '3. 初九：不远复，无祗悔，元吉', '',
      '### 怎么准备', '- 先把剥、复两卦各画一遍，看看那一根阳爻去了哪里', '- 手边有一本《周易》即可，版本不拘', '**没有读过《易》的人也跟得上。**',
    ),
    productIds: ['5005', '5011'], orientation: 'landscape',
    ...announced(1, 612),
  },
  {
    title: '雪夜琴会', hostId: heYiqin.id, circleId: '', tags: ['古琴', '雅集'],
    description: lines(
      '《梅花三弄》《乌夜啼》，弹到炭尽', '',
      '### 曲目', '- 《梅花三弄》：同一段泛音，在三个徽位上各弹一遍', '- 《乌夜啼》：先讲指法，再弹全曲', '- 末一曲由大家来点', '',
      '丝弦声小，戴上耳机听得更真。',
    ),
    productIds: ['5022'], plannedMinutes: 75, quality: 'hd',
    ...announced(2, 358),
  },
  {
    title: '实地看一座百年祠堂', hostId: qingnang.id, circleId: '104', tags: ['风水堪舆', '风水布局'],
    description: '从水口走到寝堂，全程步行',
    chapters: chapters(
      [0, '村口看水', '水口的桥、树和庙，为什么总在一处'],
      [14, '门前的半月塘', '蓄水、防火，也让出一片明堂'],
      [33, '天井与四水归堂', '雨怎么进来，又从哪里出去'],
      [52, '享堂里下罗盘', '避开铁件，量三次再定坐向'],
      [71, '寝堂为什么最高', '一进高过一进，是礼制，也为排水'],
    ),
    ...past(3, 84, [5430, 812, 6204, 1860]),
  },
  {
    title: '苏轼的黄州四年', hostId: zhouWanqing.id, circleId: '108', tags: ['诗词', '苏轼'],
    description: '一边种地，一边写完了他最好的文章', orientation: 'landscape',
    chapters: chapters(
      [0, '乌台诗案之后', '元丰三年二月，初到黄州，寓居定惠院'],
      [18, '东坡是一块地', '故人马正卿替他请来的数十亩旧营地'],
      [39, '寒食的雨，沙湖的雨', '同一个春天的《寒食雨》与《定风波》'],
      [62, '两游赤壁', '七月既望与十月之望，两篇赋对着读'],
      [85, '承天寺的月', '八十余字，读到“闲人”为止'],
    ),
    ...past(5, 96, [8710, 1460, 12_880, 3240]),
  },
  {
    title: '宋人点茶实操', hostId: suMing.id, circleId: '107', tags: ['茶事', '点茶'],
    description: '七汤点注，手把手', productIds: ['5015', '5016'],
    chapters: chapters(
      [0, '碾茶与罗茶', '粉不够细，后面全是白费'],
      [11, '候汤、温盏', '盏是冷的，沫就浮不起来'],
      [23, '调膏与七汤', '照《大观茶论》的次序，一汤一停'],
      [47, '看水痕', '咬盏多久，才算点成了'],
    ),
    ...past(7, 58, [3260, 524, 4117, 960]),
  },
  {
    title: '晚八点茶室：一把壶怎么养', hostId: teaMasterId, circleId: '107', tags: ['茶事', '器物'],
    description: '开壶、淋壶、晾壶，哪些讲究可以省', productIds: ['5014', '5013', '5015'], featuredProductId: '5014',
    ...onAir(48, 238, 1106, 1893),
  },
  {
    title: '十神入门：从日主说起', hostId: practitionerId, circleId: '101', tags: ['命理八字', '八字排盘'],
    description: '五种生克，各分阴阳，便是十神', orientation: 'landscape', productIds: ['5007'],
    chapters: chapters(
      [0, '先排一张盘', '年以立春为界，月以节为界'],
      [16, '生我与我生', '印绶和食伤，一进一出'],
      [38, '克我与我克', '官杀和财，名字吓人，意思平常'],
      [57, '同我者', '比肩、劫财，何时是帮手'],
      [70, '当堂练三例', '不查表，自己推一遍'],
    ),
    ...past(4, 88, [4680, 735, 5342, 2680]),
  },
  {
    title: '大运与流年怎么合看', hostId: practitionerId, circleId: '101', tags: ['命理八字', '运势解析'],
    description: '原局是地，大运是季节，流年是天气',
    chapters: chapters(
      [0, '顺排还是逆排', '阳年男、阴年女顺行，其余逆行'],
      [15, '几岁起运', '数到交节的那一天，三日折一年'],
      [34, '流年落在哪一柱', '先看冲合，再说喜忌'],
      [55, '回看自己的十年', '用已经发生的事来校对'],
    ),
    ...past(18, 72, [3950, 610, 4078, 1920]),
  },
  {
    title: '《子平真诠》共读：论用神', hostId: practitionerId, circleId: '101', tags: ['命理八字', '共读'],
    description: lines('八字用神，专求月令', '', '### 这一讲', '- 逐句读《论用神》一篇', '- 分清顺用与逆用', '- 各举一例，当堂排盘'),
    orientation: 'landscape', visibility: 'CIRCLE_ONLY', plannedMinutes: 60,
    ...announced(3, 86),
  },
  {
    title: '《论语》夜读：学而第一', hostId: classicistId, circleId: '103', tags: ['经典研读', '论语'],
    description: '十六章，从“学而时习之”读起', orientation: 'landscape',
    ...onAir(21, 652, 1730, 2466), stream: { hls: sampleStream('leaf'), streamMode: 'ORIGIN' },
  },
  {
    title: '从八卦到六十四卦', hostId: chengBoheng.id, circleId: '106', tags: ['易经国学', '易经入门'],
    description: '一支笔，一张纸，自己画出来', orientation: 'landscape', productIds: ['5005'],
    chapters: chapters(
      [0, '一阴一阳', '画卦为什么从下往上'],
      [17, '八卦取象歌', '乾三连，坤六断，边念边画'],
      [41, '重卦', '内卦与外卦，以泰、否为例'],
      [66, '爻的名字', '初九、六二，怎么称呼，怎么找到爻辞'],
    ),
    ...past(11, 92, [12_640, 2035, 15_320, 4120]),
  },
  {
    title: '观梅占是怎么起的卦', hostId: chengBoheng.id, circleId: '106', tags: ['易经国学', '梅花易数'],
    description: '辰年十二月十七日申时，二雀争枝',
    chapters: chapters(
      [0, '先天八卦数', '乾一兑二，离三震四'],
      [13, '年月日时起卦', '三十四除八得兑，四十三除八得离'],
      [31, '动爻与互卦', '泽火革，初爻动，变为泽山咸'],
      [48, '体与用', '书上怎么断，我们又该信几分'],
    ),
    ...past(25, 64, [6120, 948, 7033, 1540]),
  },
  {
    title: '看房先看光、风与路', hostId: geomancerId, circleId: '104', tags: ['风水堪舆', '风水布局'],
    description: '带着户型图来，先把常识讲完', productIds: ['5009'],
    chapters: chapters(
      [0, '先在楼下走一圈', '路、水和邻楼，比屋里的摆设要紧'],
      [19, '冬天的太阳', '午后两点去看，才知道采光'],
      [37, '门、灶、床', '三处安顿好，其余都是小事'],
    ),
    ...past(14, 55, [7380, 1122, 6891, 2210]),
  },
  {
    title: '《勤礼碑》精临：横与竖', hostId: calligrapherId, circleId: '105', tags: ['书法', '颜体'],
    description: lines('一晚只写两种笔画，写透为止', '', '### 请备好', '- 兼毫中楷一支，毛边纸十张', '- 自己最近临的一页，当堂点评', '', '**横细竖粗人人看得见，难在细而不弱。**'),
    productIds: ['5001', '5002'], price: 9.9, quality: 'hd', plannedMinutes: 120,
    ...announced(4, 204),
  },
]

export const firstRooms = (): Room[] =>
  listRooms().map((room, index) => {
    const id = String(6001 + index)
    const cover = landscape(`live-${id}`)
    return completeRoom({ id, cover, createdAt: daysAgo(30), ...room })
  })
