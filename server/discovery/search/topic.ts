import { listCatalogue, searchCatalogue } from '@server/catalogue/catalogue'
import { findHits, readKeyword, searchedTypes } from './hits'

const asking =
  /^(请问|我想学|什么是|什么叫|(如何|怎么样?|怎样)[看学读]?)|(这句话?)?(是?什么意思|出自哪里|的出处|怎么理解|是谁|讲的?是?什么|是什么|(如何|怎么|怎样)?(入门|学)|准不准|准吗|老师)$/g

/** What a question is about: 八字 of 八字如何入门. */
export function readTopic(question: string): string {
  const plain = question
    .slice(0, 200)
    .replace(/[《》“”「」？?]/g, '')
    .trim()
  const isName = listCatalogue('classic').some(({ title }) => plain === title)
  const topic = isName ? plain : plain.replace(asking, '')
  return topic.length > 1 ? topic : plain
}

/** The keyword as it was typed; where that finds nothing, in simplified characters, then what it asks about. */
export async function chooseKeyword(given?: string): Promise<string> {
  const typed = readKeyword(given)
  const simple = (await import('@server/classics/script')).simplify(typed)
  if (simple !== typed && searchCatalogue(typed, searchedTypes).length) return typed
  const topic = readTopic(simple)
  return topic === simple || (await findHits(simple)).length ? simple : topic
}
