/** What the speech service takes at once, in UTF-16 units. */
const longest = 120

/** A closing quotation mark belongs to the sentence that it closes; by itself it could not be spoken. */
const sentenceEnd = /[。！？；][”’」』）]*/g
const breath = /[，、：,.!?;]/g

const cutAfter = (text: string, marks: RegExp) => text.replace(marks, '$&\n').split('\n')

/** Joins neighbours while they fit. */
function pack(parts: Iterable<string>): string[] {
  const packed: string[] = []
  for (const part of parts) {
    if (packed.length && packed[packed.length - 1].length + part.length <= longest)
      packed[packed.length - 1] += part
    else packed.push(part)
  }
  return packed
}

/** Where the voice takes breath; a run without any such place is cut between two characters. */
const shorten = (sentence: string) =>
  pack(cutAfter(sentence, breath).filter(Boolean)).flatMap((part) =>
    part.length > longest ? pack(part) : part,
  )

export const splitSpeechSentences = (text: string): string[] =>
  cutAfter(text.replaceAll('\r', ''), sentenceEnd).flatMap((sentence) => shorten(sentence.trim()))
