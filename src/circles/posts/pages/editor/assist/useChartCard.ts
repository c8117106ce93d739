import { reactive, ref, watch } from 'vue'
import { assistApi, type ChartCard, type Pillar, type SavedChart } from '@/circles/posts/assistApi'
import { useAid } from './useAid'

export type ChartCardMaker = ReturnType<typeof useChartCard>

/** A chart card, made of four typed pillars or of one of the writer's saved charts. */
export function useChartCard() {
  const source = ref<'manual' | 'record'>('manual')
  const typed = reactive<Record<Pillar, string>>({ nian: '', yue: '', ri: '', shi: '' })
  const chosenId = ref('')
  const card = useAid<ChartCard>('生成失败')
  const saved = useAid<SavedChart[]>('加载失败')

  const loadSaved = () => saved.ask(assistApi.listSavedCharts)
  watch(source, (now) => now === 'record' && !saved.answer && loadSaved())

  /** Without an id, of the typed pillars. */
  async function make(paipanRecordId = ''): Promise<void> {
    if (card.isBusy) return
    chosenId.value = paipanRecordId
    await card.ask(() => assistApi.makeChartCard(paipanRecordId ? { paipanRecordId } : typed))
  }

  return { source, typed, chosenId, card, saved, loadSaved, make }
}
