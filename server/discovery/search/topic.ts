import { listCatalogue, searchCatalogue } from '@server/catalogue/catalogue'
import { findHits, readKeyword, searchedTypes, usualNames } from './hits'

const asking =
  /^(请问|我想学|什么是|什么叫|(如何|怎么样?|怎样)[看学读]?)|(这句话?)?(是?什么意思|出自哪里|的出处|怎么理解|是谁|讲的?是?什么|是什么|(如何|怎么|怎样)?(入门|学)|准不准|准吗|老师)$/g

/** What a question is about: 八字 of 八字如何入门. */
function readTopic(question: string): string {
  const plain = question
    .slice(0, 200)
    .replace(/[《》“”「」？?]/g, '')
    .trim()
  const isName = listCatalogue('classic').some(({ title }) => plain === title)
  const topic = isName ? plain : plain.replace(asking, '')
  return topic.length > 1 ? topic : plain
}

/** What a longer question speaks of in everyday words, and what finds it here; the narrower come first. */
const subjects: [words: RegExp, keyword: string][] = [
  [/[起取](个|一个)?好?名/, '取名'],
  [/孩子|宝宝|小朋友|启蒙/, '亲子'],
  [/毛笔|练字|写字|字帖|书法/, '书法'],
  [/喝茶|泡茶|沏茶|茶叶/, '茶'],
  [/黄历|吉日|宜忌|节气|春节|过年|清明|端午|中秋|冬至/, '节气'],
  [/八字|算命|命理|运势/, '八字'],
  [/风水|住宅|户型/, '风水'],
  [/养生|失眠|睡不好|焦虑|压力/, '养生'],
  [/古琴|弹琴/, '古琴'],
  [/唐诗|李白|杜甫/, '唐诗'],
  [/宋词|填词/, '宋词'],
  [/古诗|背诗|写诗/, '诗词'],
  [/历史/, '史记'],
  [/国学|入门书|(读|看)(什么|哪本|哪些)书|古文|文言/, '论语'],
]

/** The books that the question names, where something holds them all; else the first of them, else its subject. */
async function findSubject(question: string): Promise<string | undefined> {
  const named = [...listCatalogue('classic').map(({ title }) => title), ...usualNames.keys()]
    .filter((name) => name.length > 1 && question.includes(name))
    .sort((one, other) => question.indexOf(one) - question.indexOf(other))
  const all = named.join(' ')
  if (named.length > 1 && (await findHits(all)).length) return all
  return named[0] ?? subjects.find(([words]) => words.test(question))?.[1]
}

/** The keyword as it was typed; where that finds nothing, in simplified characters, then what it asks about, then its subject. */
export async function chooseKeyword(given?: string): Promise<string> {
  const typed = readKeyword(given)
  const simple = (await import('@server/classics/script')).simplify(typed)
  if (simple !== typed && searchCatalogue(typed, searchedTypes).length) return typed
  const topic = readTopic(simple)
  for (const keyword of [simple, topic]) if ((await findHits(keyword)).length) return keyword
  return (await findSubject(simple)) ?? topic
}
