import { computed, reactive, ref } from 'vue'
import {
  getMerchantApplication,
  saveApplication,
  submitForReview,
} from '@/business/merchant/joining/joiningApi'
import { useUploads } from '@/content/uploads/useUploads'
import { returnTo } from '@/core/navigation/navigation'
import { useAction } from '@/core/page/useAction'
import { useLeaveSoon } from '@/core/page/useLeaveSoon'
import { usePageContent } from '@/core/page/usePageContent'
import { useRevisedForm } from '@/core/page/useRevisedForm'
import { toast, toastSuccess } from '@/platform/dialogs'
import {
  type CheckedField,
  checkApplicationFields,
  toApplicationBody,
  toApplicationForm,
} from './applicationForm'

export const statusPage = '/pkg-merchant/application-status/index'

export function useApplication() {
  const { form, begin, snapshot, markSaved } = useRevisedForm(
    () => 'draft:merchant-application',
    toApplicationForm(),
    { secrets: ['idNumber'] },
  )
  const isRevision = ref(false)
  const uploads = useUploads()

  const content = usePageContent(
    async () => {
      const saved = await getMerchantApplication()
      isRevision.value = Boolean(saved)
      void begin(toApplicationForm(saved ?? {}))
      return { rejectReason: saved?.rejectReason, isOpen: saved?.status === 'ACTIVE' }
    },
    undefined,
    { needsAccount: true, once: true, keepOnFailure: true },
  )

  const faults = computed(() => checkApplicationFields(form, isRevision.value))
  const isComplete = computed(() => !Object.values(faults.value).some(Boolean))
  const touched = reactive(new Set<string>())
  const errorOf = (field: CheckedField) => (touched.has(field) ? faults.value[field] : undefined)

  const { busy, run } = useAction()
  const leaveSoon = useLeaveSoon()

  async function send() {
    const sent = snapshot()
    try {
      await saveApplication(toApplicationBody(sent), isRevision.value)
      isRevision.value = true
      await submitForReview()
      void toastSuccess('提交成功')
      markSaved(sent)
    } catch (error) {
      if (!/已提交|已存在/.test((error as Error).message)) throw error
      void toast('您已提交过入驻申请')
    }
  }

  const submitApplication = () =>
    run(
      async () => {
        for (const field of Object.keys(faults.value)) touched.add(field)
        if (uploads.obstacle || !isComplete.value) throw new Error(uploads.obstacle ?? '请完善必填信息')
        await send()
        // An open shop's papers are reviewed while it trades: its profile says how they stand.
        await leaveSoon(
          () => returnTo(content.value?.isOpen ? '/pkg-merchant/profile/index' : statusPage),
          700,
        )
      },
      { fallback: '提交失败' },
    )

  return {
    content,
    form,
    isRevision,
    isComplete,
    uploads,
    busy,
    errorOf,
    touch: (field: CheckedField) => touched.add(field),
    submitApplication,
  }
}
