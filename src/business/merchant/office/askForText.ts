import { prompt, type TextQuestion, toast } from '@/platform/dialogs'
import { readStorage, removeStorage, writeStorage } from '@/platform/storage'

const draftKey = (subject: string) => `draft:merchant-text:${subject}`

/**
 * Resolves what was typed, trimmed. Undefined when the person cancels, or has typed too little and is told `lacking`.
 * The text is offered again for the same subject, also after a reload or a new sign-in, until `forgetText`.
 */
export async function askForText(subject: string, question: TextQuestion, lacking: string, shortest = 1) {
  const text = (
    await prompt({ ...question, isLong: true, value: readStorage(draftKey(subject), '') })
  )?.trim()
  if (text) writeStorage(draftKey(subject), text)
  if (text === undefined || text.length >= shortest) return text
  void toast(lacking)
}

export const forgetText = (subject: string) => removeStorage(draftKey(subject))
