import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { createSessionChangedError, getAccountRevision } from '@/core/session/session'
import { useAccountChange } from '@/core/session/useAccountChange'
import { readStorage, removeStorage, writeStorage } from '@/platform/storage'
import { areSame, askForNewer, listDisputed } from './reviseForm'

/** What lies on the device: the fields that were changed, and what each of them was on the server before. */
interface Draft<Form> {
  changes?: Partial<Form>
  began?: Partial<Form>
}

interface Options<Form> {
  /** These never reach the device. */
  secrets?: (keyof Form)[]
  /** The page itself brings these together with what the server has by now. */
  merged?: (keyof Form)[]
  /** What decides whether a value is another one; without it all of the value does. */
  identify?: (value: Form[keyof Form]) => unknown
}

/** What the person has changed and not saved, for `UnsavedNotice`. */
export interface UnsavedChanges {
  exist: boolean
  /** They are from an earlier visit, so that nobody remembers them by themselves. */
  cameBack: boolean
  discard: () => void
}

const copy = <Value>(value: Value): Value => JSON.parse(JSON.stringify(value))

/** Keeps changes for a form that is opened next. */
export const leaveChanges = (key: string, changes: object) => writeStorage(key, { changes })

/**
 * The form of a record that the server has. The fields that the person has changed are kept on the device until they are
 * saved; all others follow the server. When the server has another value by now than the one that a change began from,
 * the person chooses between the two.
 *
 *     const { form, begin, save, unsaved } = useRevisedForm(() => 'draft:shop', blank)
 *     begin(await readForm())
 *     await save(readForm, updateShop)
 *
 *     <UnsavedNotice :changes="unsaved" />
 */
export function useRevisedForm<Form extends object>(
  getKey: () => string,
  blank: Form,
  { secrets = [], merged = [], identify = (value) => value }: Options<Form> = {},
) {
  const form = reactive(copy(blank)) as Form
  const saved = shallowRef<Form>()
  /** What the changes began from that the person is being asked about. */
  let undecided: Partial<Form> = {}
  const cameBack = ref(false)

  type Name = keyof Form
  const areEqual = (one: Form[Name], other: Form[Name]) =>
    areSame(one && identify(one), other && identify(other))
  const pick = (from: Partial<Form>, names: Name[]) =>
    Object.fromEntries(names.map((name) => [name, from[name]])) as Partial<Form>
  const listOpenNames = (of: object) => (Object.keys(of) as Name[]).filter((name) => !secrets.includes(name))
  const listChanged = (mine: Partial<Form>, before: Form) =>
    listOpenNames(mine).filter((name) => !areEqual(mine[name]!, before[name]))

  const changed = computed(() => (saved.value ? listChanged(form, saved.value) : []))

  function keepChanges() {
    if (!saved.value) return
    const names = changed.value
    if (names.length) {
      const began = { ...pick(saved.value, names), ...undecided }
      writeStorage(getKey(), { changes: pick(form, names), began } satisfies Draft<Form>)
    } else {
      removeStorage(getKey())
      cameBack.value = false
    }
  }
  watch(form, keepChanges)

  useAccountChange(() => {
    saved.value = undefined
    undecided = {}
    cameBack.value = false
    Object.assign(form, copy(blank))
  })

  /** Puts back what the server has. */
  function discard(names = changed.value) {
    if (saved.value) Object.assign(form, copy(pick(saved.value, names)))
    keepChanges()
  }

  /**
   * Shows the record as it is now, with what was changed here and not saved. Resolves as soon as the person has chosen
   * between their changes and those that somebody else has saved meanwhile.
   */
  async function begin(loaded: Form = blank): Promise<void> {
    const draft: Draft<Form> = saved.value
      ? { changes: pick(form, changed.value), began: { ...saved.value, ...undecided } }
      : (readStorage<Draft<Form>>(getKey()) ?? {})
    const changes: Partial<Form> = copy(draft.changes ?? {})
    const began: Partial<Form> = copy(draft.began ?? {})
    cameBack.value ||= !saved.value && listChanged(changes, loaded).length > 0
    const latest = copy(loaded)
    saved.value = latest
    Object.assign(form, pick(copy(loaded), listOpenNames(loaded)), changes)
    const outdated = listDisputed(form, began, latest, areEqual).filter((name) => !merged.includes(name))
    undecided = pick(began, outdated)
    if (!outdated.length) return keepChanges()
    const isNewWanted = await askForNewer()
    if (saved.value !== latest) return
    undecided = {}
    if (isNewWanted) discard(outdated)
    else keepChanges()
  }

  /** A copy to send, which later typing does not change. */
  const snapshot = (): Form => copy(form)

  /** What was typed while `sent` was on its way is still kept. */
  function markSaved(sent: Form): void {
    saved.value = sent
    cameBack.value = false
    keepChanges()
  }

  return {
    form,
    begin,
    snapshot,
    markSaved,
    /**
     * Reads the record once more before it is sent, so that nothing is undone that others have saved meanwhile. Rejects
     * when another account is signed in before that is done.
     */
    async save(read: () => Promise<Form>, send: (form: Form) => Promise<unknown>): Promise<void> {
      const account = getAccountRevision()
      const needSameAccount = () => {
        if (account !== getAccountRevision()) throw createSessionChangedError()
      }
      const latest = await read()
      needSameAccount()
      await begin(latest)
      needSameAccount()
      const sent = snapshot()
      await send(sent)
      needSameAccount()
      markSaved(sent)
    },
    listChanges: (): Partial<Form> => copy(pick(form, changed.value)),
    unsaved: reactive({
      exist: computed(() => changed.value.length > 0),
      cameBack,
      discard: () => discard(),
    }) as UnsavedChanges,
  }
}
