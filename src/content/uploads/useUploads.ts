import { type InjectionKey, inject, onScopeDispose, provide, shallowReactive } from 'vue'

/** The pictures of one field that have not arrived. One without an error is on its way. */
type ListWaiting = () => { error: string }[]

const fieldsKey: InjectionKey<Set<ListWaiting>> = Symbol()

/** For a form: how the pictures of every `ImageUpload` and `ImageSlot` inside it stand. */
export function useUploads() {
  const fields = shallowReactive(new Set<ListWaiting>())
  provide(fieldsKey, fields)
  const listWaiting = () => [...fields].flatMap((list) => list())
  return {
    get busy() {
      return listWaiting().some(({ error }) => !error)
    },
    get failed() {
      return listWaiting().some(({ error }) => error)
    },
    /** Why the form cannot leave yet: pictures cannot be handed in later, so none that was picked stays behind. */
    get obstacle() {
      if (this.busy) return '请等待图片上传完成'
      return this.failed ? '有图片未上传成功，请重试或移除后提交' : undefined
    },
  }
}

export function tellFormOfUploads(listWaiting: ListWaiting): void {
  const fields = inject(fieldsKey, undefined)
  fields?.add(listWaiting)
  onScopeDispose(() => fields?.delete(listWaiting))
}
