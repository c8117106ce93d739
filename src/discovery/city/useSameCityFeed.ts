import { computed, ref, shallowRef } from 'vue'
import { offlineApi } from '@/business/offline/offlineApi'
import type { OfflineStation, SameCityResources } from '@/business/offline/offlineRecords'
import { type RecommendItem, recommendApi } from '@/content/feed/recommendApi'
import { useLoad } from '@/core/page/useLoad'
import { usePagedList } from '@/core/page/usePagedList'
import { useTicket } from '@/core/page/useTicket'
import { settleAll } from '@/core/server/settleAll'
import { readStorage, writeStorage } from '@/platform/storage'

const cityKey = 'discovery:selected-city:v1'

/** The cities that have stations, and what the chosen one offers. Each of its three parts may fail alone. */
export function useSameCityFeed() {
  const city = ref('')
  const loading = ref(false)
  const resources = shallowRef<Partial<SameCityResources> | null>()
  const recommendations = shallowRef<RecommendItem[]>([])
  const failed = ref<string[]>([])
  const takeTicket = useTicket()

  const stations = usePagedList<OfflineStation>({
    pageSize: 12,
    endsBy: 'total',
    idOf: ({ id }) => id,
    async fetcher({ page, pageSize }) {
      const answer = await offlineApi.discoverStationPage(city.value, page, pageSize)
      return { items: answer.stations, total: answer.total }
    },
  })

  async function loadCity(): Promise<void> {
    const isValid = takeTicket()
    loading.value = Boolean(city.value)
    if (!city.value) return
    const loaded = await settleAll({
      stations: stations.refresh(),
      recommendations: recommendApi.getSameCity(city.value),
      resources: offlineApi.getSameCityResources(city.value),
    })
    if (!isValid()) return
    resources.value = loaded.answers.resources
    recommendations.value = loaded.answers.recommendations ?? []
    failed.value = loaded.failed
    loading.value = false
  }

  const directory = useLoad(async () => {
    const names = await offlineApi.discoverCities()
    const wanted = city.value || readStorage(cityKey, '')
    city.value = names.includes(wanted) ? wanted : ''
    await loadCity()
    return names
  }, [] as string[])

  function selectCity(name: string): void {
    if (name === city.value || !directory.content.value.includes(name)) return
    city.value = name
    writeStorage(cityKey, name)
    void loadCity()
  }

  return {
    cities: directory.content,
    directoryLoading: directory.isLoading,
    directoryError: directory.error,
    city,
    loading,
    resources,
    resourceError: computed(() => failed.value.includes('resources')),
    recommendations,
    recommendationError: computed(() => failed.value.includes('recommendations')),
    stations: stations.list,
    stationError: stations.error,
    hasMore: stations.hasMore,
    loadingMore: stations.loadingMore,
    moreError: stations.moreError,
    loadDirectory: directory.reload,
    loadCity,
    selectCity,
    loadMore: stations.loadMore,
  }
}
