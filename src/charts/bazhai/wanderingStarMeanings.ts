import type { WanderingStar } from './eightMansions'

interface StarMeaning {
  xing: string
  wuxing: string
  luck: string
  isJi: boolean
  /** What the star stands for, what it does to the household, what suits its direction and what does not. */
  desc: string
  effect: string
  yi: string
  ji: string
}

export const wanderingStarMeanings: Record<WanderingStar, StarMeaning> = {
  生气: {
    xing: '贪狼星',
    wuxing: '木',
    luck: '上吉',
    isJi: true,
    desc: '生发之星，主朝气与进取，为四吉之首。',
    effect: '家人精神饱满，事业与学业渐有起色，添丁进财。',
    yi: '宜开大门、设主卧或书房，常开窗纳光。',
    ji: '忌作厕所与杂物间，久闭则生机受抑。',
  },
  天医: {
    xing: '巨门星',
    wuxing: '土',
    luck: '中吉',
    isJi: true,
    desc: '安康之星，主调养与贵人，性情温厚。',
    effect: '利于病后休养与身心安定，遇事多得长者相助。',
    yi: '宜作长辈卧室、餐厅，床头朝此方亦佳。',
    ji: '忌堆放污物与尖锐之器，以免扰其安宁。',
  },
  延年: {
    xing: '武曲星',
    wuxing: '金',
    luck: '上吉',
    isJi: true,
    desc: '和合之星，主情谊与长久，刚而有信。',
    effect: '夫妻和睦，人缘渐广，处事稳健而能持久。',
    yi: '宜作夫妻卧室、客厅，会客洽谈亦佳。',
    ji: '忌长期空置或阴暗潮湿，情谊易转淡薄。',
  },
  伏位: {
    xing: '左辅星',
    wuxing: '木',
    luck: '小吉',
    isJi: true,
    desc: '安守之星，主平稳与积蓄，不疾不徐。',
    effect: '家宅平静，守成有余，宜循序渐进而不宜冒进。',
    yi: '宜设书桌、静室或神位，适合读书静修。',
    ji: '忌频繁改动与喧闹，动则失其安稳之气。',
  },
  绝命: {
    xing: '破军星',
    wuxing: '金',
    luck: '大凶',
    isJi: false,
    desc: '破耗之星，主变动与损伤，其性最烈。',
    effect: '久居此方易感疲惫，财物多耗，行事常有反复。',
    yi: '宜作厕所、储物间，以静制动，少去扰动。',
    ji: '忌开大门与安床，尤不宜作老人、小儿卧室。',
  },
  五鬼: {
    xing: '廉贞星',
    wuxing: '火',
    luck: '大凶',
    isJi: false,
    desc: '躁动之星，主口舌与惊扰，其性如火。',
    effect: '家中易起争执，心绪不宁，须留意用火用电。',
    yi: '宜作厨灶压制，或以稳重家具镇之。',
    ji: '忌作卧室与神位，忌多用红色与强光。',
  },
  六煞: {
    xing: '文曲星',
    wuxing: '水',
    luck: '次凶',
    isJi: false,
    desc: '游移之星，主情绪与牵缠，其性如水。',
    effect: '人际易生纠葛，做事犹疑，桃花是非偏多。',
    yi: '宜作浴室、洗衣间，使水归其位而流去。',
    ji: '忌作夫妻卧室与收银之所，忌久积死水。',
  },
  祸害: {
    xing: '禄存星',
    wuxing: '土',
    luck: '次凶',
    isJi: false,
    desc: '阻滞之星，主争讼与小疾，其性沉闷。',
    effect: '易有琐事缠身，言语招怨，肠胃小恙时见。',
    yi: '宜作储藏室或走道，保持整洁通畅即可。',
    ji: '忌开大门与设书房，忌堆积旧物不清。',
  },
}
