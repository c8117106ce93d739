import { reactive, watch } from 'vue'
import { readStorage, removeStorage, writeStorage } from '@/platform/storage'
import { type AnswerDraft, blankDraft } from './answerDraft'
import type { Sitting } from './sitting'

/**
 * The answers to a paper, in its order. A written work is kept on the device as it is typed. A quiz is kept only from
 * its hand-in on: it begins blank, unless a hand-in has failed, as when the session had run out.
 */
export function useDrafts({ registrationId, roundId, questions, handedIn, isTextWorks, isLocked }: Sitting) {
  const key = `draft:competition-paper:${registrationId}:${roundId}`
  const kept = isLocked ? null : readStorage<Partial<Record<string, AnswerDraft>>>(key)
  const drafts = reactive(questions.map(({ id }) => kept?.[id] ?? blankDraft(handedIn[id])))
  let isKept = Boolean(kept) || (isTextWorks && !isLocked)

  function keepDrafts() {
    isKept = true
    writeStorage(key, Object.fromEntries(questions.map(({ id }, index) => [id, drafts[index]])))
  }
  watch(drafts, () => isKept && keepDrafts())

  function dropDrafts() {
    isKept = false
    removeStorage(key)
  }

  return { drafts, keepDrafts, dropDrafts }
}
