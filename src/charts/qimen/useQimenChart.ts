import { computed, reactive } from 'vue'
import { computeChart } from '@/charts/computeChart'
import { useChartReport } from '@/charts/workbench/useChartReport'
import { useChartResult } from '@/charts/workbench/useChartResult'
import { useAmendAddress } from '@/core/navigation/navigation'
import { useAction } from '@/core/page/useAction'
import { getAccessToken } from '@/core/session/session'
import { toast, toastSuccess } from '@/platform/dialogs'
import { qimenApi } from './qimenApi'
import type { QimenBoard, QimenParams } from './qimenBoard'
import { saveQimenHistory } from './qimenHistory'
import { buildQimenPath, readQimenQuery } from './qimenQuery'

/** The chart of the qimen result page, its changes, and its record on the server. */
export function useQimenChart() {
  const result = useChartResult({
    read: readQimenQuery,
    cast: (params) => computeChart<QimenBoard>('qimen', params),
    onCast: saveQimenHistory,
    texts: { refused: '起局参数无效，请检查后重试', failed: '排盘服务暂时不可用，请稍后重试' },
  })
  const params = computed(() => result.params!)
  const amendAddress = useAmendAddress()

  /** The address follows, so that a reload or a sign-in comes back to this chart. */
  function change(fields: Partial<QimenParams>) {
    result.params = { ...params.value, ...fields }
    amendAddress(buildQimenPath(result.params))
  }

  function stepTo(customJu: string) {
    change({ startMethod: 'custom', customJu })
    result.chart = undefined
    void result.cast()
  }

  const report = useChartReport({
    request: () => result.params,
    save: qimenApi.save,
    signIn: () => toast('请先登录后生成局书'),
  })

  const { busy, run } = useAction()
  async function save(): Promise<void> {
    if (!getAccessToken()) return toast('请先登录后保存')
    if (await run(report.keep, { fallback: '保存失败' })) void toastSuccess('已保存到排盘记录')
  }

  return reactive({
    result,
    params,
    report,
    isSaving: computed(() => busy.value !== false),
    save,
    stepTo,
    editMatter: (matter: string) => change({ matter }),
  })
}
