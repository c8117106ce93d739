import { computed, ref, watch } from 'vue'
import { offlineApi } from '@/business/offline/offlineApi'
import type { OfflineStation } from '@/business/offline/offlineRecords'
import { useLoad } from '@/core/page/useLoad'
import { usePagedList } from '@/core/page/usePagedList'

const allCities = '全部'

export function useStationDirectory() {
  const selectedCity = ref(allCities)
  const selectedType = ref('all')
  const keyword = ref('')
  /** Typing alone changes nothing: further pages belong to what was last searched for. */
  const searched = ref('')

  const cities = useLoad(offlineApi.discoverCities, [] as string[])
  void cities.load()

  const getParams = () => ({
    city: selectedCity.value === allCities ? undefined : selectedCity.value,
    type: selectedType.value === 'all' ? undefined : selectedType.value,
    keyword: searched.value || undefined,
  })

  const stations = usePagedList<OfflineStation, ReturnType<typeof getParams>>({
    endsBy: 'total',
    idOf: ({ id }) => id,
    getParams,
    async fetcher(query) {
      const answer = await offlineApi.searchStationPage(query)
      return { items: answer.stations, total: answer.total }
    },
  })

  function search() {
    searched.value = keyword.value.trim()
  }
  watch([selectedCity, selectedType], search, { flush: 'sync' })
  watch(keyword, (typed) => typed || search(), { flush: 'sync' })

  return {
    stations,
    cityOptions: computed(() => [...new Set([allCities, ...cities.content.value])]),
    directoryError: cities.error,
    loadCities: cities.reload,
    selectedCity,
    selectedType,
    keyword,
    searched,
    hasFilter: computed(() => Object.values(getParams()).some(Boolean)),
    search,
    clearFilter() {
      keyword.value = ''
      selectedCity.value = allCities
      selectedType.value = 'all'
    },
  }
}
