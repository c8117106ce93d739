import { type Chapter, present, type Reading } from '@server/charts/reports/writers/reading'
import { type Draft, seeDoctor } from './draft'

const sentencesInParagraph = 3

function toParagraphs(chapter?: Chapter): string[] {
  const sentences = present(chapter?.claims).map(([ground, says]) => `${ground}，${says}。`)
  return Array.from({ length: Math.ceil(sentences.length / sentencesInParagraph) }, (_, index) =>
    sentences.slice(index * sentencesInParagraph, (index + 1) * sentencesInParagraph).join(''),
  )
}

/** What a writer of the chart reports has found, sorted into a practitioner's chapters. */
export function draftFromReading({ summary, debate, limits, ...reading }: Reading): Draft {
  const chapters = present(reading.chapters)
  const find = (subject: Chapter['about']) => chapters.find(({ about }) => about === subject)
  const on = (subject: Chapter['about']) => toParagraphs(find(subject))
  const [[school, view]] = present(debate.others)
  return {
    ...Object.fromEntries(chapters.map((chapter) => [chapter.title, toParagraphs(chapter)])),
    geju: [
      summary,
      `${debate.agreed}${debate.reason}所以取法是：${debate.verdict}`,
      `若依${school}，则${view}`,
    ],
    wuxing: on('advice'),
    shishen: toParagraphs(chapters[0]),
    career: [...on('career'), ...on('wealth')],
    marriage: on('love'),
    health: [...on('health'), seeDoctor],
    dayun: on('timing'),
    wealth: on('wealth'),
    advice: [find('advice')?.asks?.[0][1], ...on('timing'), limits],
  }
}
