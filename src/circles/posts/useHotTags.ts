import { type Ref, shallowRef } from 'vue'
import { tagApi } from './tagApi'

/** The names of the most used tags; none until they are there, or when they do not come. */
export function useHotTags(limit: number): Readonly<Ref<string[]>> {
  const names = shallowRef<string[]>([])
  tagApi.hot(limit).then(
    (tags) => (names.value = tags.map(({ name }) => name)),
    () => {},
  )
  return names
}
