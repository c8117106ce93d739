import { chengBoheng, guHuaizhi, heYiqin, luZhibai, suMing, wuLi, zhouWanqing } from '@server/base/authors'
import { academyId } from '@server/base/people'
import type { StationFacts } from '../stations'

export const landscape = (name: string) => `/api/v1/pictures/landscapes/${name}.svg`

const week = (open: string, close: string, restDay?: string) =>
  ['mon', 'tue', 'wed', 'thu', 'fri', 'sat', 'sun'].map((day) =>
    day === restDay ? { day, isOpen: false } : { day, isOpen: true, open, close },
  )

const photos = (stationId: string, count: number) =>
  Array.from({ length: count }, (_, index) => landscape(`station${stationId}-${index + 1}`))

const all: StationFacts[] = [
  {
    id: '9808',
    ownerId: academyId,
    name: '白鹿书院',
    type: 'academy',
    city: '杭州',
    address: '上城区万松岭路，凤凰山北麓',
    phone: '0571-00009808',
    intro: '山中讲席，四时会讲。读四书，习楷法，一班不过二十来人。',
    tags: ['四书会讲', '楷书', '亲子共读'],
    facilities: ['classroom', 'library', 'tea', 'parking', 'wifi'],
    photos: photos('9808', 5),
    brandStory:
      '书院的名字借自庐山白鹿洞。朱子在那里立过一篇《揭示》，讲为学的次序只有五步：博学之，审问之，慎思之，明辨之，笃行之。我们把这十五个字写在讲堂门口，也照着它排课。\n起初只是七八个人，每周借一间茶室读《论语》。后来人多了，租下万松岭这处旧院，修了讲堂和一间小小的藏书阁。\n规矩至今没变：先读原文，再听讲，最后留半个钟头给人发问。不考试，不发证，书可以借回家。',
    featuredTeacherIds: ['9881'],
    businessHours: week('09:00', '21:30'),
  },
  {
    id: '9801',
    ownerId: guHuaizhi.id,
    name: '湖山读书处',
    type: 'studio',
    city: '杭州',
    address: '西湖区满觉陇路，桂花树下的小院',
    phone: '0571-00009801',
    intro: '一间校书的屋子，三千册影印善本，都可以取下来翻。',
    tags: ['版本', '校勘', '线装'],
    facilities: ['library', 'tea', 'wifi'],
    photos: photos('9801', 3),
    brandStory:
      '这里原是顾怀之校书的地方。常有人来问一个字的来历，问着问着就坐了一下午，索性添了几把椅子。\n看书前请先洗手；做笔记请用铅笔。',
    businessHours: week('10:00', '18:00', 'mon'),
    shownGoodsIds: ['5006'],
  },
  {
    id: '9802',
    ownerId: suMing.id,
    name: '运河茶寮',
    type: 'partner',
    city: '杭州',
    address: '拱墅区桥西直街，拱宸桥西堍',
    phone: '0571-00009802',
    intro: '临河八张茶桌，照着《茶录》与《大观茶论》学宋人点茶。',
    tags: ['点茶', '焚香'],
    facilities: ['tea', 'wifi'],
    photos: photos('9802', 2),
    businessHours: week('09:30', '21:00'),
    shownGoodsIds: ['5015', '5016'],
  },
  {
    id: '9803',
    ownerId: heYiqin.id,
    name: '平江琴社',
    type: 'studio',
    city: '苏州',
    address: '姑苏区平江路，大儒巷口',
    phone: '0512-00009803',
    intro: '前屋授琴，后院斫琴。初学不必带琴，社里备有六张。',
    tags: ['古琴', '虞山派', '斫琴'],
    facilities: ['classroom', 'meditation', 'tea'],
    photos: photos('9803', 3),
    brandStory:
      '虞山一派讲“清微淡远”。琴社不赶进度，一首小曲弹上三个月是常事。巷子里人多，进门请把手机调成静音。',
    businessHours: week('13:00', '21:00', 'tue'),
    shownGoodsIds: ['5022', '5017'],
  },
  {
    id: '9804',
    ownerId: zhouWanqing.id,
    name: '沧浪诗屋',
    type: 'partner',
    city: '苏州',
    address: '姑苏区沧浪亭街，可园东侧',
    intro: '开在旧书店楼上的诗社，读诗，也改诗。',
    tags: ['诗词', '格律'],
    facilities: ['library', 'wifi'],
    shownGoodsIds: ['5020'],
  },
  {
    id: '9805',
    ownerId: wuLi.id,
    name: '琉璃厂临池馆',
    type: 'center',
    city: '北京',
    address: '西城区琉璃厂东街，二层',
    phone: '010-00009805',
    intro: '十二张毡案，笔墨常备。下了班，来写一个钟头汉碑。',
    tags: ['隶书', '碑帖', '传拓', '夜课'],
    facilities: ['classroom', 'library', 'wifi', 'consultation'],
    photos: photos('9805', 4),
    businessHours: week('10:00', '22:00'),
    shownGoodsIds: ['5001', '5002', '5003'],
  },
  {
    id: '9806',
    ownerId: chengBoheng.id,
    name: '国子监读易堂',
    type: 'academy',
    city: '北京',
    address: '东城区国子监街，西口牌楼内',
    phone: '010-00009806',
    intro: '从卦爻辞读起，兼及《系辞》。只讲书，不替人断事。',
    tags: ['周易', '经学'],
    facilities: ['classroom', 'library', 'tea'],
    photos: photos('9806', 2),
    businessHours: week('09:00', '17:30', 'mon'),
    shownGoodsIds: ['5005', '5011'],
  },
  {
    id: '9807',
    ownerId: luZhibai.id,
    name: '浣花四时堂',
    type: 'center',
    city: '成都',
    address: '青羊区浣花南路，临溪',
    phone: '028-00009807',
    intro: '跟着节气读《内经》，早上在溪边练八段锦。不看诊，不卖药。',
    tags: ['黄帝内经', '节气', '八段锦'],
    facilities: ['meditation', 'classroom', 'tea', 'parking'],
    photos: photos('9807', 3),
    businessHours: week('07:30', '21:00'),
    shownGoodsIds: ['5019', '5020'],
  },
]

export const firstStations = all.map((station) => ({ ...station, cover: landscape(`station${station.id}`) }))
