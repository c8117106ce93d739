import { type Parameters, readText } from '@server/charts/engines/parameters'
import type { ReportType } from '@/charts/reports/chartReport'

/** The sides of a life that a birth chart or a house is read for. */
export const lifeSubjects = ['career', 'wealth', 'love', 'health'] as const
export type LifeSubject = (typeof lifeSubjects)[number]

/** What a question may be about. */
export type Subject = ReportType | 'study' | 'lost' | 'arrival' | 'lawsuit' | 'home' | 'travel'

export const subjectNames: Record<Subject, string> = {
  general: '所问之事',
  career: '事业',
  wealth: '财运',
  love: '感情',
  health: '健康',
  study: '学业文书',
  lost: '失物',
  arrival: '行人',
  lawsuit: '官讼',
  home: '房宅',
  travel: '出行',
}

const subjectWords: [Subject, RegExp][] = [
  ['lost', /失物|遗失|丢失|[弄走]丢|丢[在到]|寻物|[寻找]回|落在[何哪]/],
  ['arrival', /行人|归期|(何日|何时|几时|哪天|时候)[可能会]?(到[家达来]|到$|回[家来]|归)/],
  ['health', /健康|身体|病|手术|康复|睡眠|调养|养生|体检/],
  ['lawsuit', /官司|诉讼|打官|起诉|仲裁|纠纷/],
  [
    'love',
    /感情|婚|恋|对象|复合|分手|桃花|相亲|配偶|伴侣|[男女]朋?友|表白|姻缘|回心转意|挽回|(喜欢|爱)[我他她]|嫁|娶/,
  ],
  ['study', /考试|考研|高考|考证|升学|学业|论文|录取|留学|证书|合同|签证/],
  ['home', /房|宅|搬家|搬迁|迁居|迁址|装修|选址|租店|租铺/],
  ['career', /事业|工作|职|跳槽|面试|聘|升迁|创业|开业|项目|上司|领导|行业|转行/],
  ['wealth', /财|钱|投资|生意|收入|买卖|股|债|开店|合伙|合作|[回货欠借尾]款|欠账/],
  ['travel', /出行|出门|出差|旅[行游]|出国|远行|航班/],
]

export const findSubject = (text: string) => subjectWords.find(([, words]) => words.test(text))?.[0]

/** A general report has all sides of a life, any other its own. */
export const listLifeSubjects = (reportType: ReportType): readonly LifeSubject[] =>
  reportType === 'general' ? lifeSubjects : [reportType]

export interface Question {
  subject: Subject
  /** Why the chart is read for this subject: the start of a claim. */
  asked: string
  matter: string
}

/** The kind of report decides what is read; in a general one the words of the matter do. */
export function readQuestion(body: Parameters, reportType: ReportType): Question {
  const matter = readText(body, 'matter').replace(/\s+/g, ' ')
  const subject = reportType === 'general' ? (findSubject(matter) ?? 'general') : reportType
  const kind = subject === 'general' ? '按通例看' : `按${subjectNames[subject]}看`
  return { subject, matter, asked: matter ? `所问「${matter}」，${kind}` : `未写所问之事，${kind}` }
}

export type Outlook = 'good' | 'mixed' | 'hard'

export const toOutlook = (score: number): Outlook => (score > 0 ? 'good' : score < 0 ? 'hard' : 'mixed')

const undertaking = { good: '可以进取', mixed: '成败参半，看怎么做', hard: '眼下宜守' }

/** What is suffered or waited for is not something to press on with. */
const outlookWords: Partial<Record<Subject, Record<Outlook, string>>> = {
  health: { good: '宜安心调养', mixed: '重在调养', hard: '不可大意' },
  lost: { good: '可望寻回', mixed: '得失参半，要费周折', hard: '一时难寻' },
  arrival: { good: '归期不远', mixed: '途中略有耽搁', hard: '一时难到' },
  lawsuit: { good: '理据较足，仍以凭据为准', mixed: '两边相持，不妨先谈和解', hard: '宜早谋和解' },
}

export const sayOutlook = (subject: Subject, outlook: Outlook) =>
  (outlookWords[subject] ?? undertaking)[outlook]

const loveBonds: Record<string, string> = {
  比和: '两人性情相近，有话说得到一处',
  我生彼: '你付出得多，也要让对方知道你要什么',
  我克彼: '主意多半由你拿，让对方也说了算几回',
  彼克我: '对方的要求高，先说清底线才走得长',
  彼生我: '对方肯照应你，记得领情',
}

/** How the matter stands to who asks. Between two people nobody gets the upper hand. */
export const sayBond = (subject: Subject, { name, says }: { name: string; says: string }) =>
  subject === 'love' ? loveBonds[name] : says

export const counsel: Record<Subject, Record<Outlook, string>> = {
  general: {
    good: '该开口就开口，把第一步定在具体的日子上，趁势做完',
    mixed: '先做一个花不了多少、又退得回来的尝试，看了回音再加码',
    hard: '不急着定局，先把条件补齐，同时备好第二个办法',
  },
  career: {
    good: '主动递材料、约面谈，把职责和待遇落到纸面上',
    mixed: '手里的事不要先放，边做边探，有了书面答复再动',
    hard: '先稳住现有的位置，补一项拿得出手的成绩，不在气头上请辞',
  },
  wealth: {
    good: '该收的款及时收，该谈的价趁早谈，得利之后留出余粮',
    mixed: '分批投入，事先定好亏到多少就停，账目当面说清',
    hard: '保本为先，不借钱加码，不替人担保',
  },
  love: {
    good: '心意不妨明说，约一次从容的见面，把往后的打算谈开',
    mixed: '少猜多问，一次只谈一件事，看对方怎么做而不只听怎么说',
    hard: '先不逼问结果，各留一点余地，把自己的日子过稳',
  },
  health: {
    good: '照医嘱调养，作息不乱，好转之后也按时复查',
    mixed: '把症状和起居记下来带给医生，不自行增减药物',
    hard: '有不适就及早就医，不因盘面吉凶而拖延或惊慌',
  },
  study: {
    good: '按原定的计划走，早交材料，临场求稳',
    mixed: '把力气用在最弱的一项上，日期和条款逐条核对',
    hard: '多备一个志愿或方案，材料请人再看一遍',
  },
  lawsuit: {
    good: '把证据按先后理齐，请律师看过，再据理陈述',
    mixed: '一边备齐凭据，一边探一探和解的余地',
    hard: '先问律师有没有和解的办法，凡有往来都留下书面凭据',
  },
  home: {
    good: '实地再看一回，产权与契约核对无误再定',
    mixed: '把旧约理清，再谈新契，定金不要付得太早',
    hard: '先住稳眼前的地方，多看几处，不急着付定金',
  },
  travel: {
    good: '行程照旧，证件车票提前一日点清',
    mixed: '行程留出余地，备好另一条路线',
    hard: '能改期便改期，途中不赶夜路',
  },
  lost: {
    good: '从最后一次用到它的地方找起，衣袋、夹层与家具的缝隙都翻一遍',
    mixed: '把那天走过的路依次写下来，逐处问一问，留下联系的办法',
    hard: '该挂失的先挂失，该补办的先补办，再托人慢慢留意',
  },
  arrival: {
    good: '照原定的日子准备，问清车次与接头的地方',
    mixed: '先去信问一声行程，相关的安排多留一两天余地',
    hard: '不必空等，另约日子；久无音讯便向同行的人打听，必要时报警',
  },
}
