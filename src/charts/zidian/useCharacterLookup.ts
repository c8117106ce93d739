import { computed, reactive, ref } from 'vue'
import { useLoad } from '@/core/page/useLoad'
import type { CharacterAnalysis } from './characterAnalysis'
import { zidianApi } from './zidianApi'

/** What has been looked up, and which of its characters is being read. */
export function useCharacterLookup() {
  const input = ref('')
  /** Empty until something has been looked up. */
  const query = ref('')
  const selected = ref(0)

  async function analyse(): Promise<CharacterAnalysis[]> {
    const found = await zidianApi.analyse(query.value).catch(({ message }: Error) => {
      throw new Error(message || '查询失败')
    })
    if (!found.length) throw new Error('未识别到汉字，请输入中文字符')
    return found
  }
  const { content: results, isLoading, error, reload } = useLoad(analyse, [] as CharacterAnalysis[])

  function lookupCharacters(text = input.value): void {
    if (!text.trim()) return
    input.value = text
    query.value = text.trim()
    selected.value = 0
    results.value = []
    void reload()
  }

  const current = computed((): CharacterAnalysis | undefined => results.value[selected.value])
  return reactive({ input, query, results, selected, current, isLoading, error, lookupCharacters })
}
