import { prompt, type TextQuestion, toast } from '@/platform/dialogs'

/** Resolves what was typed, trimmed. Undefined when the person cancels, or has typed too little and is told `lacking`. */
export async function askForText(question: TextQuestion, lacking: string, shortest = 1) {
  const text = (await prompt(question))?.trim()
  if (text === undefined || text.length >= shortest) return text
  void toast(lacking)
}
