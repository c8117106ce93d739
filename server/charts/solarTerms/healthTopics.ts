import { quote } from '@server/ai/compose'
import type { BodyConstitution } from '@/charts/seasons/health/constitutions'
import { seasonExerciseGuide, seasonMoodGuide } from '@/charts/seasons/health/seasonGuides'
import type { Season } from '@/charts/seasons/terms/seasonPalette'
import type { SolarTermInfo } from '@/charts/seasons/terms/solarTermInfo'

export interface HealthTopic {
  asks: RegExp
  answer(term: SolarTermInfo): string
  /** What a constitution should mind besides. */
  personal?(body: BodyConstitution): string
}

const bySeason =
  (answers: Record<Season, string>) =>
  ({ name, season }: SolarTermInfo) =>
    `${name}时节，${answers[season]}`

const suwen = (chapter: string, text: string) => quote({ source: `素问 · ${chapter}`, text })
const onSeasons = (text: string) => suwen('四气调神大论', text)

/** For whoever asks about eating without naming a food. */
export const dietTopic: HealthTopic = {
  asks: /吃什么|吃点|吃些|怎么吃|饮食|食谱|食材|忌口|不能吃|汤|粥|水果|蔬菜/,
  answer: ({ name, dietYi, dietJi, foods }) =>
    `${name}的饮食宜${dietYi}。${dietJi}。应季的还有${foods.join('、')}。`,
  personal: ({ favorFoods, avoidFoods }) => `可常吃${favorFoods.join('、')}，少碰${avoidFoods.join('、')}`,
}

export const dailyTopic: HealthTopic = {
  asks: /起居|作息|穿|保暖|怕冷|手脚|空调|洗澡|着凉|受凉|防暑|怕热/,
  answer: ({ name, climate, healthDaily }) => `${name}前后，${climate}${healthDaily}`,
  personal: ({ lifestyle }) => lifestyle,
}

export const healthTopics: HealthTopic[] = [
  {
    asks: /进补|滋补|食补|补一补|怎么补|补什么|秋膘/,
    answer: (term) =>
      bySeason({
        春: '不宜厚补，一冬积下的油腻正该清一清。',
        夏: '胃口本来就弱，只宜清补，先把水分和三餐顾好。',
        秋: '宜先调脾胃再慢慢加量，润比补更要紧。',
        冬: '是进补的时候，但要从小量起，口干、腹胀就是补过了头。',
      })(term) + `眼下宜${term.dietYi}。`,
    personal: ({ principle, favorFoods }) =>
      `总的原则是${principle}，可从${favorFoods.slice(0, 3).join('、')}吃起`,
  },
  {
    asks: /睡|失眠|熬夜|起床|犯困|春困|秋乏|多梦/,
    answer: bySeason({
      春: `白天犯困多是常事，午睡别超过半小时，早上按时起来走动。古人说${onSeasons('夜卧早起，广步于庭')}。`,
      夏: `夜短而热，睡前冲个温水澡，把卧室先吹凉，欠的觉用午休补。古人说${onSeasons('夜卧早起，无厌于日')}。`,
      秋: `夜里转凉，正好把入睡提前半小时；屋里太干也会让人半夜醒来。古人说${onSeasons('早卧早起，与鸡俱兴')}。`,
      冬: `可以多睡一会儿，脚暖了才容易入睡，晚饭别吃太迟。古人说${onSeasons('早卧晚起，必待日光')}。`,
    }),
    personal: ({ lifestyle }) => lifestyle,
  },
  {
    asks: /运动|锻炼|跑步|晨跑|夜跑|晨练|健身|游泳|八段锦|太极|瑜伽|散步|爬山/,
    answer: ({ name, season }) =>
      `${name}可以这样动：${seasonExerciseGuide[season].items.join('；')}。${seasonExerciseGuide[season].note}`,
    personal: ({ exercise }) => exercise,
  },
  {
    asks: /情绪|心情|烦|焦虑|低落|生气|压力|情志|郁闷/,
    answer: ({ name, season }) =>
      `心情随天气起伏并不奇怪。${name}前后不妨试试：${seasonMoodGuide[season].items.join('；')}。若两周以上不见好转，请找医生或咨询师谈谈。`,
    personal: ({ emotion }) => emotion,
  },
  {
    asks: /什么茶|喝茶|茶饮|喝什么|喝点/,
    answer: bySeason({
      春: '宜喝茉莉、玫瑰一类的花茶，香气能解春困。新绿茶不要空腹喝。',
      夏: '绿茶、大麦茶、酸梅汤都相宜，放温了小口多次地喝，比冰的更解渴。',
      秋: '乌龙茶不寒不热，最合适；口干时也可以用梨煮水代茶。',
      冬: '宜喝红茶或熟普，加一片陈皮更暖胃。傍晚以后改喝白水。',
    }),
  },
  {
    asks: /泡脚|足浴/,
    answer: ({ season }) =>
      `泡脚用四十度上下的水，${season === '夏' ? '夏天十分钟就够' : '一刻钟左右'}，背上微暖便停，饭后一小时内不泡。脚上有伤口或感觉迟钝的人先问医生。`,
  },
  {
    asks: /上火|干燥|口干|咽干|嗓子干|皮肤干|秋燥/,
    answer: ({ name }) =>
      `${name}觉得干、觉得上火，先从小处改：温水少量多次地喝，停几天辛辣煎炸，不熬夜，屋里加些湿气。梨、银耳、百合都可以炖来吃。`,
  },
  {
    asks: /湿气|祛湿|除湿|潮湿|困重/,
    answer: ({ name }) =>
      `${name}觉得身重没胃口，可少吃甜腻生冷，用赤小豆、山药、冬瓜煮汤；每天动到微微出汗，头发和衣服不要湿着过夜。`,
  },
  {
    asks: /酒/,
    answer: ({ name }) =>
      `${name}也没有非喝不可的酒。酒后身上发热，其实散热更快，不能拿来御寒或助眠；应景浅尝即可，平日不喝的人不必开始。`,
  },
  dailyTopic,
]
