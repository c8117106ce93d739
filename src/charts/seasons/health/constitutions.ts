import type { ClimateFactor } from '@/charts/seasons/terms/climateFactors'

/** No text ends with a full stop, so that sentences can be built from them. */
export interface BodyConstitution {
  key: string
  name: string
  summary: string
  traits: string[]
  principle: string
  favorFoods: string[]
  avoidFoods: string[]
  lifestyle: string
  exercise: string
  emotion: string
  /** The weather that strains it. */
  sensitive: ClimateFactor[]
}

/** The nine types of 《中医体质分类与判定》, in its order. */
export const constitutionTable: BodyConstitution[] = [
  {
    key: 'pinghe',
    name: '平和质',
    summary: '阴阳气血调和，体态匀称精力足',
    traits: ['面色红润', '睡眠良好', '二便正常', '适应力强'],
    principle: '不偏不倚，顺应四时，无须刻意进补',
    favorFoods: ['五谷杂粮', '时令蔬果', '鱼禽蛋奶'],
    avoidFoods: ['过食肥甘', '暴饮暴食'],
    lifestyle: '睡起有定时，劳逸相间，饭后不要立刻躺下',
    exercise: '散步、跑步、球类皆可，量力而行，贵在常年不断',
    emotion: '遇事从容，留一两样能让自己静下来的爱好',
    sensitive: [],
  },
  {
    key: 'qixu',
    name: '气虚质',
    summary: '元气不足，易疲乏而气短多汗',
    traits: ['容易累', '说话声低', '动则汗出', '易外感'],
    principle: '益气健脾，少食多餐，凡事留有余力',
    favorFoods: ['山药', '小米', '大枣', '鸡肉', '南瓜'],
    avoidFoods: ['生冷', '耗气的萝卜（过量）', '空心菜'],
    lifestyle: '不熬夜，午间小睡；出汗后及时擦干避风',
    exercise: '柔缓为主：散步、八段锦、太极拳，不要练到大汗',
    emotion: '少思虑，事情一件一件做，不苛求自己',
    sensitive: ['寒', '风'],
  },
  {
    key: 'yangxu',
    name: '阳虚质',
    summary: '阳气不足，畏寒怕冷手足不温',
    traits: ['怕冷', '手脚凉', '喜热饮', '精神不振'],
    principle: '温阳散寒，护好脾肾，四季都忌贪凉',
    favorFoods: ['羊肉', '生姜', '桂圆', '核桃', '韭菜', '牛肉'],
    avoidFoods: ['冷饮', '西瓜', '苦瓜', '螃蟹等寒凉之物'],
    lifestyle: '腰腹与双脚要暖，多晒太阳；夏天少吹空调',
    exercise: '选晴暖的白天快走或慢跑，身上发热即可，不宜冷泳',
    emotion: '多听明快的曲子，阴雨天约人说说话',
    sensitive: ['寒', '湿'],
  },
  {
    key: 'yinxu',
    name: '阴虚质',
    summary: '阴液亏少，口燥咽干手足心热',
    traits: ['怕热', '手足心热', '口干', '易上火', '皮肤偏干'],
    principle: '滋阴润燥，以静养为主，少耗津液',
    favorFoods: ['银耳', '百合', '梨', '鸭肉', '芝麻', '蜂蜜'],
    avoidFoods: ['辛辣', '羊肉', '烧烤煎炸', '烈酒'],
    lifestyle: '子时前入睡，居室保持湿润，少蒸桑拿',
    exercise: '动静相兼：游泳、太极拳、慢走，中途随时补水',
    emotion: '性急时先停一停，借写字下棋定神',
    sensitive: ['热', '燥'],
  },
  {
    key: 'tanshi',
    name: '痰湿质',
    summary: '痰湿凝聚，腹部松软身重易倦',
    traits: ['体胖', '多汗黏腻', '痰多', '容易困倦'],
    principle: '健脾化湿，口味清淡，每餐七分饱',
    favorFoods: ['薏米', '冬瓜', '赤小豆', '白萝卜', '海带'],
    avoidFoods: ['肥肉甜腻', '油炸', '糯米黏食', '过量生冷'],
    lifestyle: '住处要干燥向阳，不久坐，也不贪睡懒觉',
    exercise: '耐力为先：快走、骑车、游泳，由短到长逐步加量',
    emotion: '多出门会友，给自己定些做得到的小目标',
    sensitive: ['湿'],
  },
  {
    key: 'shire',
    name: '湿热质',
    summary: '湿热内蕴，面多油光口中发苦',
    traits: ['面油', '易长痘', '口苦口臭', '大便黏滞'],
    principle: '清热利湿，戒烟限酒，远离厚味',
    favorFoods: ['绿豆', '苦瓜', '冬瓜', '芹菜', '薏米', '莲子'],
    avoidFoods: ['辛辣', '油腻', '烧烤', '酒', '羊肉狗肉温热之物'],
    lifestyle: '衣着宽松透气，勤洗勤换；不熬夜，不吃夜宵',
    exercise: '强度可稍大：中长跑、爬山、球类，避开暑热时段',
    emotion: '烦躁时放慢呼吸，不在气头上做决定',
    sensitive: ['湿', '热'],
  },
  {
    key: 'xueyu',
    name: '血瘀质',
    summary: '血行不畅，肤色晦暗易见瘀斑',
    traits: ['肤色暗', '唇色偏暗', '易健忘', '痛经/刺痛'],
    principle: '行气活血，宜暖宜动，最怕久坐受寒',
    favorFoods: ['山楂', '黑木耳', '红糖', '玫瑰花茶', '醋'],
    avoidFoods: ['过咸', '肥腻', '寒凉凝血之物'],
    lifestyle: '每坐半个时辰就起身走动，天冷及早添衣',
    exercise: '舒展为宜：舞蹈、健步走、拉伸，胸闷时立即停下',
    emotion: '不把旧事压在心里，常做让自己开怀的事',
    sensitive: ['寒'],
  },
  {
    key: 'qiyu',
    name: '气郁质',
    summary: '气机郁滞，多愁善感时常叹息',
    traits: ['情绪低落', '易叹气', '胸胁胀闷', '睡眠欠佳'],
    principle: '疏肝理气，多动多说，让心事有出口',
    favorFoods: ['玫瑰花', '陈皮', '柑橘', '小麦', '金针菜', '萝卜'],
    avoidFoods: ['收敛酸涩过度', '睡前浓茶咖啡'],
    lifestyle: '房间要明亮通风，按时起床；睡前放下手机',
    exercise: '结伴到户外：登山、慢跑、打球，比独自练更见效',
    emotion: '有话向亲友说，低落久了要主动求助',
    sensitive: ['湿'],
  },
  {
    key: 'tebing',
    name: '特禀质',
    summary: '禀赋特异，遇花粉异味易过敏',
    traits: ['易过敏', '打喷嚏', '皮肤易起疹', '对花粉/气候敏感'],
    principle: '益气固表，认清并避开自己的过敏原',
    favorFoods: ['糙米', '山药', '红枣', '益气固表之品'],
    avoidFoods: ['虾蟹发物', '辛辣', '含致敏成分食物', '生冷'],
    lifestyle: '被褥常洗常晒，花粉多时关窗，出门戴口罩',
    exercise: '温和渐进：室内瑜伽、太极拳，避开冷风与花粉',
    emotion: '不为反复发作而焦虑，记下诱因便心中有数',
    sensitive: ['风', '燥'],
  },
]

export const findConstitution = (key?: string) =>
  constitutionTable.find((constitution) => constitution.key === key) ?? constitutionTable[0]

export const healthTip = '养生内容仅供参考，不构成医疗建议。身体不适请及时就医。'
