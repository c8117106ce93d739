import { computed, ref } from 'vue'
import { circleAddress } from '@/circles/browse/links'
import { createCircle, updateCircle } from '@/circles/manage/manageApi'
import { relaunchPage, useAmendAddress } from '@/core/navigation/navigation'
import { useAction } from '@/core/page/useAction'
import { useLeaveSoon } from '@/core/page/useLeaveSoon'
import { useStoredForm } from '@/core/page/useStoredForm'
import { longToast, toast, toastSuccess } from '@/platform/dialogs'
import { usePageQuery } from '@/platform/pageStack/hooks'
import { removeStorage } from '@/platform/storage'
import { blankForm, type CircleFormErrors, checkCircleForm, toNewCircle } from './circleForm'

const draftKey = 'draft:new-circle'

/** Resolves whether it has worked: the circle is there either way. */
const switchApprovalOn = (circleId: string) =>
  updateCircle(circleId, { needApproval: true }).then(
    () => true,
    () => false,
  )

export function useCreation() {
  const form = useStoredForm(draftKey, blankForm)
  const errors = ref<CircleFormErrors>({})
  const agreed = ref(false)
  const isCreated = ref(false)
  const { busy, run } = useAction()
  const isSubmitting = computed(() => Boolean(busy.value) || isCreated.value)
  const leaveSoon = useLeaveSoon()

  // A reload must not put the word that was searched for over what has been typed since.
  const { name } = usePageQuery()
  const amendAddress = useAmendAddress()
  if (name) {
    form.name = [...name].slice(0, 20).join('')
    amendAddress('/pkg-circle/circles/create')
  }

  async function send() {
    const wantsApproval = form.mode === 'approval'
    const id = await createCircle(toNewCircle(form))
    isCreated.value = true
    removeStorage(draftKey)
    if (wantsApproval && !(id && (await switchApprovalOn(id))))
      void longToast('圈子已创建，审批开关未生效，可到管理后台开启')
    else void toastSuccess('创建成功')
    void leaveSoon(() => relaunchPage(id ? circleAddress(id) : '/pages/circles/index'))
  }

  async function create() {
    if (isSubmitting.value) return
    if (!agreed.value) return toast('请先同意圈主服务协议')
    errors.value = checkCircleForm(form)
    const [firstError] = Object.values(errors.value)
    if (firstError) return toast(firstError)
    await run(send, { fallback: '创建失败，请重试' })
  }

  return { form, errors, agreed, isSubmitting, create }
}
