import { computed, reactive, watch } from 'vue'
import { useRevisedForm } from '@/core/page/useRevisedForm'
import { readStorage, removeStorage, writeStorage } from '@/platform/storage'
import { type AnswerDraft, blankDraft } from './answerDraft'
import { fetchWorks, type Sitting } from './sitting'

type Drafts = Record<string, AnswerDraft>

const keyOf = ({ registrationId, roundId }: Sitting) => `draft:competition-paper:${registrationId}:${roundId}`

const toDrafts = ({ questions, handedIn }: Sitting): Drafts =>
  Object.fromEntries(questions.map(({ id }) => [id, blankDraft(handedIn[id])]))

/** Written works are kept on the device as they are typed, over what was last handed in. */
function useWorks(sitting: Sitting) {
  const { form, begin, snapshot, markSaved, unsaved } = useRevisedForm(
    () => keyOf(sitting),
    toDrafts(sitting),
  )
  void begin()
  return {
    answers: form,
    unsaved,
    keepDrafts: () => {},
    dropDrafts: () => markSaved(snapshot()),
    /** Has the person choose where something else was handed in since the paper was opened. */
    compareWithServer: async () => begin(toDrafts({ ...sitting, ...(await fetchWorks(sitting)) })),
  }
}

/** A quiz is kept only from its hand-in on: it begins blank, unless that has failed, as when the session had run out. */
function useQuiz(sitting: Sitting) {
  const key = keyOf(sitting)
  const kept = sitting.isLocked ? null : readStorage<Partial<Drafts>>(key)
  const answers = reactive({ ...toDrafts(sitting), ...kept }) as Drafts
  let isKept = Boolean(kept)

  function keepDrafts() {
    isKept = true
    writeStorage(key, answers)
  }
  watch(answers, () => isKept && keepDrafts())

  function dropDrafts() {
    isKept = false
    removeStorage(key)
  }
  return { answers, unsaved: undefined, keepDrafts, dropDrafts, compareWithServer: async () => {} }
}

/** The answers to a paper, in its order. */
export function useDrafts(sitting: Sitting) {
  const { answers, ...rest } = sitting.isTextWorks && !sitting.isLocked ? useWorks(sitting) : useQuiz(sitting)
  return { drafts: computed(() => sitting.questions.map(({ id }) => answers[id])), ...rest }
}
