import { onScopeDispose, ref, watch } from 'vue'
import { getCurrentUserId } from '@/core/session/session'
import { confirm } from '@/platform/dialogs'
import { onPageHide, onPageShow, onPageUnload } from '@/platform/pageStack/hooks'
import { removeStorage, storage } from '@/platform/storage'
import { reviseForm } from './reviseForm'
import { useTicket } from './useTicket'

export interface LocalDraftOptions<Draft> {
  /** Begins with "draft:", so that it goes with the session. */
  keyFor(userId: string): string
  /** Makes a whole draft of what was stored. May throw. */
  read(stored: Partial<Draft>): Draft
  hasContent(draft: Draft): boolean
  /** Asks whether to go on with what was found. */
  question: string
}

interface Offer<Draft> {
  /** Whether what is stored belongs on this page. */
  fits?(stored: Draft): boolean
  /** The form has just been filled from the server. */
  isOnServer?: boolean
  onRestored?(): void
}

const pause = 600

/**
 * Keeps a reactive form on the device: soon after each change, and whenever its page goes out of sight. Nothing is
 * written or removed before `offer` has given back what was there.
 */
export function useLocalDraft<Draft extends object>(
  draft: Draft,
  { keyFor, read, hasContent, question }: LocalDraftOptions<Draft>,
) {
  const status = ref('')
  const takeTicket = useTicket()
  let writerId = getCurrentUserId()
  let stage: 'waiting' | 'writing' | 'published' = 'waiting'
  /** What another tab has stored is not ours to remove. */
  let storedUnder = ''
  /** The form as the server has it: no copy of that is needed. */
  let onServer = ''
  let timer: ReturnType<typeof setTimeout> | undefined

  /** None while the writer is away: their words must not be left to whoever signs in next. */
  function findKey(): string {
    writerId ||= getCurrentUserId()
    return writerId && writerId === getCurrentUserId() ? keyFor(writerId) : ''
  }

  /** The copy on the device, and what was on the server when it `began`. */
  function findStored(key: string): { copy: Draft; began?: Draft } | undefined {
    try {
      const stored = storage.get(key)
      const { began, ...fields } = typeof stored === 'string' ? JSON.parse(stored) : Object(stored)
      const copy = read(fields)
      if (hasContent(copy)) return { copy, began }
    } catch {
      // What cannot be read is of no more use than what is empty.
    }
    removeStorage(key)
  }

  /** Made while nobody was signed in. It is repeated after the sign-in, which gives the writer's drafts back. */
  let unansweredOffer: Offer<Draft> | undefined

  async function offer(terms: Offer<Draft> = {}): Promise<void> {
    const { fits = () => true, isOnServer, onRestored } = terms
    const key = findKey()
    const isValid = takeTicket()
    unansweredOffer = key ? undefined : terms
    if (isOnServer) onServer = JSON.stringify(draft)
    const stored = key ? findStored(key) : undefined
    if (stored && fits(stored.copy)) {
      stage = 'waiting'
      const isWanted = await confirm({
        title: '恢复未完成的内容',
        message: question,
        confirmText: '恢复',
        cancelText: '不用了',
        backAgrees: true,
      })
      const latest: Draft = onServer ? JSON.parse(onServer) : stored.copy
      const restored = isWanted && (await reviseForm(stored.copy, stored.began ?? latest, latest))
      if (!isValid()) {
        unansweredOffer = terms
        return
      }
      storedUnder = key
      if (restored) {
        Object.assign(draft, restored)
        onRestored?.()
      } else remove()
    }
    stage = 'writing'
  }
  onPageShow(() => {
    if (unansweredOffer && findKey()) void offer(unansweredOffer)
  })

  function remove(): void {
    clearTimeout(timer)
    if (storedUnder) removeStorage(storedUnder)
    storedUnder = ''
    status.value = ''
  }

  /** False when leaving now would lose something. */
  function save(): boolean {
    clearTimeout(timer)
    if (stage !== 'writing') return true
    const text = JSON.stringify(draft)
    if (!hasContent(draft) || text === onServer) {
      remove()
      return true
    }
    const key = unansweredOffer ? '' : findKey()
    if (!key) {
      status.value = '暂不能保存草稿，请保留页面'
      return false
    }
    try {
      storage.set(key, JSON.stringify({ ...draft, began: onServer ? JSON.parse(onServer) : undefined }))
    } catch {
      status.value = '本机保存失败，请保留页面重试'
      return false
    }
    if (storedUnder !== key) remove()
    storedUnder = key
    status.value = '草稿已保存到本机'
    return true
  }

  watch(draft, () => {
    clearTimeout(timer)
    timer = setTimeout(save, pause)
  })
  onPageHide(save)
  onPageUnload(save)
  addEventListener('pagehide', save)
  onScopeDispose(() => {
    clearTimeout(timer)
    removeEventListener('pagehide', save)
  })

  return {
    /** How the last saving went, in words. */
    status,
    offer,
    hasCopy: () => Boolean(findKey() && findStored(findKey())),
    save,
    /** `sent` is the form's JSON as the server has got it. */
    noteOnServer(sent: string): void {
      onServer = sent
      save()
    },
    /** It is published: no draft is left, and none is made again. */
    finish(): void {
      stage = 'published'
      remove()
    },
  }
}
