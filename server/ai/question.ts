import everydayTable from './everydayWords.txt?raw'

/**
 * What a question asks for, under the mark that facts have for it. The words that ask for it are taken out of the question
 * before the next kind is looked for: 几月几号 asks when, not how many.
 *
 * 谁 who it is
 * 作 who wrote, said or invented it
 * 代 of which dynasty
 * 时 when, or how old
 * 地 where, or from where
 * 源 in which book, or how it came about
 * 因 why
 * 名 what it is called
 * 列 which ones
 * 数 how many
 * 义 what it is or means
 * 法 how to do it, or whether one may
 * 续 how a line goes on
 * 全 how all of it reads
 * 比 how two things differ
 * 学 how to begin with it
 * 否 whether it is so
 */
const kindWords = [
  ['续', /[上下前后]面?半?一?句|后面是什么|第一句|开头|接下来是/g],
  ['全', /(全|整)(首|篇|诗|文|词)的?(原文)?|原[文诗]|默写|背(诵|一[下遍首])/g],
  [
    '作',
    /是?谁(写|编|作|著|译|翻译|画|定|造|提出|发明|创立?|说|教|讲)[的了滴]*|([写编作著译画定造说]|提出来?|发明|创[立始])的?(人|作者)?是谁|作者(是谁)?|(?<=是不是.*)[写编作](?=的)|[写编作](?=的[吗么])/g,
  ],
  ['时', /(谁|哪一?个)(更|先|最)?(早|晚|大|小|年长|年轻|出[生现])|(谁|哪一?个)在?先(?=\s*$)/g],
  ['谁', /是?谁(的[诗词话人])?|何人|什么人|哪一?位|哪一?个(皇帝|诗人|词人|人)|哪[两几]个人/g],
  ['代', /((哪个?|什么)(朝代?|时代|年代|时期)|哪一朝|朝代)(的[诗词书人])?/g],
  [
    '时',
    /什么时[候间](的[诗词书人])?|(年纪|岁数)(更?[大小])?|多久|哪[一几]?[年天日]|几[月号点]|几几年|日期|多大(年纪|岁数)?|生卒年?/g,
  ],
  [
    '地',
    /哪里的?人|哪儿的?人|什么地方|(?<![好妙美])在哪(?!一?[讲课节章篇])[里儿]?|哪国|哪个国家|哪些?地方|籍贯|老家|(?<=产)[自于]?哪[里儿]?|产地/g,
  ],
  [
    '源',
    /(出自|来自|是|在)哪一?[本部首篇](古?书|诗|词|文章)?里?|出自(哪[里儿]?)?|出处|来历|由来|典故|来源|起源于?|怎么来的?|哪[里儿]?来的?|故事|怎么回事/g,
  ],
  ['因', /为什么|原因|凭什么|怎么会/g],
  ['名', /姓什么|叫什么(名字?)?|名字|[字号]是?什么|别名|原名|本名|又叫/g],
  [
    '比',
    /(有?什么)?(区别|不同|差别|关系|不一样)|一样|一回事|(怎么)?(区分|分辨)|哪一?个(更|[大小好高早])|谁?更?厉害/g,
  ],
  ['学', /想[学读看]|[学读看](起|什么书)|从哪里?儿?开始|入门|推荐|怎么[学读念]|先[学读]|计划/g],
  [
    '列',
    /哪些人?|有什么|分别|包括|[顺次]序|(第几|[哪那]一?)[讲节]课?|哪[几两\d一二三四五六七八九十]+\p{sc=Han}?|哪一?[个位种部本座首篇句家派讲节章国代]|哪(?=\s|$)/gu,
  ],
  ['数', /多少|一共|总共|几(?=.)/g],
  [
    '法',
    /(?<=[吃喝送穿带放摆挂]|[要该]做)什么|注意(什么)?|可不可以|可以|不?能(不能)?|该不该|做法|办法|方法|要不要|讲究(?!什么)|[习风]俗/g,
  ],
  [
    '义',
    /是?什么意思|的?意思|含义|[讲说指写]的?是?[了些]*什么|怎么样?(讲|论|说|解释|理解|看待?)|表达了?|感情|情感|主题|主旨|中心思想|[褒贬]义词?|特点|什么样|怎么样(?=\s*$)|好不好|好吗|道理|启[示发]|寓意|告诉我们|赏析|鉴赏|([是叫做]什么|什么[是叫]?)([书人]|节日?)?|讲究|内容/gu,
  ],
  ['法', /怎么(样|办|做|弄|用)?/g],
  ['否', /还是|是不是|有没有|没有(?=\s*$)|[吗么没不](?=\s*$)/g],
] as const

export type Kind = (typeof kindWords)[number][0]

/** A text tells when, where, why or how many only when it has a time, a place, a reason or a number. */
const evidence: Partial<Record<Kind, RegExp>> = {
  续: /下一句|下文|后面/,
  代: /[朝代秦汉晋隋唐宋元明清]|时期|春秋|战国|三国/,
  时: /[\d一二三四五六七八九十初末][年点]|时期|[朝代月岁天]|前后|之际/,
  地: /[国县州]人|今|产在|在.{1,6}[城东西南北]/,
  因: /因为|所以|因此|得名|于是|[害杀病战]死/,
  数: /[\d一二两三四五六七八九十百千]/,
  法: /合适|可以|忌|不必|不要/,
  比: /^$/,
  学: /读 ?[a-zāáǎàēéěèīíǐìōóǒòūúǔùǚǜ]|》“/,
}

export const tells = (kind: Kind, text: string): boolean => evidence[kind]?.test(text) ?? true

/** Ways of asking that people type, and the usual one. */
const casualWords: [said: RegExp, usual: string][] = [
  [/干[嘛啥]|做啥|干什么/g, '做什么'],
  [/为[啥毛何]/g, '为什么'],
  [/何时/g, '什么时候'],
  [/何谓/g, '什么是'],
  [/推荐(一下|[几两一]?[些点句首本部个门])/g, '推荐'],
  [/怎么称呼(?=\P{L}*$)/gu, '叫什么'],
  [/啥/g, '什么'],
  [/咋|怎样|如何/g, '怎么'],
  [/(?<=第[\d一二三四五六七八九十]+|最后一|多少|几)(节课?|课)/g, '讲'],
]

/** What people say, and what our texts say: a line has the usual word, then a pattern of the others. */
const everydayWords = everydayTable
  .trim()
  .split('\n')
  .map((line) => line.split(' '))
  .map(([written, said]) => ({ written, said: RegExp(said, 'g') }))

export const toWrittenWords = (text: string): string =>
  everydayWords.reduce((words, { said, written }) => words.replace(said, written), text)

const emptyWords =
  /(?<!\S)[里中]面?|请问|请你|真的|其实|原来|主人公|主角|这个词|成语(?!有)|词语|俗语|[讲说干写]的|提出来?的?|发明的?|创立的?|中国古代的?|中国的?|古代的?|帮我|给我|告诉我|我想|我?第一次|想[问知]道?|了解|解释|翻译(?![的成了滴])|讲讲|说说|介绍|一下|这句话?|论述|看待|同?一个人|应该|适合|主要|比较|好(?=\s|$)|今[天年]|现在|开始|理解|关于|(写|说|编|著|作|译|翻译|发明)[的成了滴]|[写编]成?于|[的吗呢吧啊呀了]/g

export const toUsualWords = (question: string): string =>
  casualWords.reduce((text, [said, usual]) => text.replace(said, usual), question)

/** What is asked for, and what is left of the question without the words that make it one. */
export function readQuestion(question: string) {
  const kinds: Kind[] = []
  let rest = toUsualWords(question)
  for (const [kind, words] of kindWords) {
    const left = rest.replace(words, ' ')
    if (left !== rest) kinds.push(kind)
    rest = left
  }
  return { kinds, rest: rest.replace(emptyWords, ' ') }
}

const lightWords = /[是有在和跟与它他她这那其也都还就不很吧说到去来会做要们个过写我给看讲]+/

/** What to look for: each pair of characters, and what stands alone. */
export function readTerms(rest: string): string[] {
  const runs = rest.match(/\p{sc=Han}+|[a-z\d]+/giu) ?? []
  return runs
    .flatMap((run) => run.split(lightWords).filter(Boolean))
    .flatMap((run) =>
      run.length < 2 || /^\w/.test(run) ? run : [...run].slice(1).map((next, place) => run[place] + next),
    )
}

/** Whether a name, a date, a place, a number or a reason is asked for: what a passage that speaks of the same thing does not give. */
export const asksForFact = (question: string): boolean =>
  readQuestion(question).kinds.some((kind) => '谁作代时地因名数否比'.includes(kind))
