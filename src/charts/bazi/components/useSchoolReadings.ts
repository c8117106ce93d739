import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { type AnalysisPricing, type BaziInput, baziApi, type SchoolAnalysis } from '@/charts/bazi/baziApi'
import { type SchoolPersona, schoolPersonas } from '@/charts/bazi/schools'
import { failureText, isTimeout, type RequestError } from '@/core/server/apiAnswer'
import { createSingleFlight } from '@/core/server/singleFlight'
import { getAccessToken } from '@/core/session/session'
import { goToLogin } from '@/core/session/signIn'
import { alert, confirm, toast } from '@/platform/dialogs'

type Reading = Partial<SchoolAnalysis>

/** The newest reading of each school; of two of the same time the later in the list. */
export function findLatestReadings(readings: Reading[]): Record<string, Reading> {
  const latest: Record<string, Reading> = {}
  for (const reading of readings) {
    const { school = '', createdAt = '' } = reading
    const known = latest[school]
    if (!known || createdAt >= (known.createdAt ?? '')) latest[school] = reading
  }
  return latest
}

/**
 * The readings that masters of several schools have written on one chart, and asking for another. A reading needs a
 * record on the server: `givenId`, or a new one made of `input`.
 */
export function useSchoolReadings(input: () => BaziInput, givenId: () => string) {
  const recordId = ref('')
  const readings = shallowRef<Reading[]>([])
  const pricing = shallowRef<AnalysisPricing | null>(null)
  const isLoading = ref(false)
  const error = ref('')
  const busySchools = ref<string[]>([])
  const selected = ref('')
  /** A reading whose answer was lost may have been written and paid for all the same. */
  const hasAsked = ref(false)
  const shareRecord = createSingleFlight<string>()

  const latest = computed(() => findLatestReadings(readings.value))
  const tabs = computed(() => schoolPersonas.filter(({ school }) => latest.value[school]))
  const hasReadings = computed(() => hasAsked.value || tabs.value.length > 0)

  let loading: Promise<void> | undefined
  const load = () => {
    loading = readReadings()
    return loading
  }

  async function readReadings(): Promise<void> {
    if (!recordId.value) return
    isLoading.value = true
    error.value = ''
    try {
      const answer = await baziApi.listAnalyses(recordId.value)
      readings.value = answer.items
      pricing.value = answer.pricing
      selected.value ||= tabs.value[0]?.school ?? ''
    } catch (failure) {
      // A record that has been deleted makes room for a new one.
      if ((failure as RequestError).status === 404) recordId.value = ''
      else error.value = describeFailure(failure as Error)
    }
    isLoading.value = false
  }

  watch(
    givenId,
    (id) => {
      if (!id || id === recordId.value) return
      recordId.value = id
      void load()
    },
    { immediate: true },
  )

  /** Taps on several masters share one record. */
  async function needRecord(): Promise<string> {
    await loading // which readings there are, and whether the record still is
    return recordId.value || shareRecord('', makeRecord)
  }

  async function makeRecord(): Promise<string> {
    const { id } = await baziApi.createRecord(input())
    recordId.value = id
    await load() // the server may have known this birth, and have readings on it
    return id
  }

  /** Whether the reading costs nothing, or the person agrees to its price. */
  async function isAgreed({ school, master }: SchoolPersona): Promise<boolean> {
    // Of several that are asked for at once, one is free.
    const isFirst = !tabs.value.length && busySchools.value[0] === school
    if (isFirst && pricing.value?.firstFree !== false) return true
    pricing.value ??= await baziApi.listAnalyses(recordId.value).then(
      (answer) => answer.pricing,
      () => null,
    )
    if (pricing.value?.isMember) return true
    const price = pricing.value?.priceCoin ?? 30
    return confirm({
      title: '追加师父点评',
      message: `追加请${master}看盘将消耗 ${price} 国学币，确定？`,
      confirmText: '确定',
      cancelText: '再想想',
    })
  }

  async function choose(persona: SchoolPersona): Promise<void> {
    const { school, master } = persona
    if (busySchools.value.includes(school)) return
    if (!recordId.value && !getAccessToken()) return goToLogin() // nobody would own the record
    busySchools.value = [...busySchools.value, school]
    try {
      const id = await needRecord()
      // What is known after a failure may be too little: coins would be taken without a word.
      if (error.value) await load()
      if (error.value) throw new Error(error.value)
      if (latest.value[school]) {
        selected.value = school
        return
      }
      if (!(await isAgreed(persona))) return
      hasAsked.value = true
      const answer = await baziApi.analyzeSchool(id, school).catch(async (failure) => {
        await load() // perhaps only the answer was lost
        if (!latest.value[school]) throw failure
        return latest.value[school]
      })
      const reading = { school, master, ...answer }
      readings.value = [...readings.value.filter((one) => one.school !== school), reading]
      selected.value = school
      if (pricing.value) pricing.value = { ...pricing.value, firstFree: false }
      if (reading.costCoin) void toast(`已消耗 ${reading.costCoin} 国学币`)
    } catch (failure) {
      showFailure(failure as Error)
    } finally {
      busySchools.value = busySchools.value.filter((one) => one !== school)
    }
  }

  return reactive({
    ...{ recordId, readings, hasReadings, latest, tabs, pricing },
    ...{ isLoading, error, busySchools, selected, load, choose },
  })
}

const describeFailure = ({ message }: Error) =>
  /请求失败\(|timeout|fail/i.test(message) ? '点评记录暂时读不出来' : message || '点评记录加载失败'

/** After a time-out the reading is still being written: asking again would be paid twice. */
function showFailure(error: Error): void {
  if (isTimeout(error) || /超时|timeout/i.test(error.message))
    void alert({
      title: '点评还在生成',
      message: '师父落笔较慢（AI 生成需要一点时间）。请稍候刷新本页查看 —— 不必重复请，以免重复计费。',
    })
  else void toast(failureText(error, '点评失败，请稍后再试'))
}
