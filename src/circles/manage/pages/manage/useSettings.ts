import { computed, watch } from 'vue'
import { circleRefresh } from '@/circles/browse/circleRefresh'
import type { JoinMode } from '@/circles/manage/joinModes'
import { fetchManagedCircle, updateCircle } from '@/circles/manage/manageApi'
import type { CircleSettings } from '@/circles/manage/managed'
import { useCoverUpload } from '@/circles/manage/useCoverUpload'
import { useAction } from '@/core/page/useAction'
import { useLoad } from '@/core/page/useLoad'
import { useRevisedForm } from '@/core/page/useRevisedForm'
import { prompt, toast, toastSuccess } from '@/platform/dialogs'
import { readPrice, readTags, toSettings } from './settingsForm'

/** A circle's settings as its owner edits them. What is not saved yet waits on the device. */
export function useSettings(circleId: string) {
  const { content: circle, error, load } = useLoad(() => fetchManagedCircle(circleId), undefined)
  const { form, begin, snapshot, markSaved, unsaved, listChanges } = useRevisedForm<CircleSettings>(
    () => `draft:circle-settings:${circleId}`,
    { name: '', intro: '', cover: '', tags: [], price: 0, needApproval: false },
  )
  watch(circle, (loaded) => loaded && begin(toSettings(loaded)))

  const isPaid = computed(() => circle.value?.type !== 'FREE')
  const mode = computed((): JoinMode => {
    if (isPaid.value) return 'paid'
    return form.needApproval ? 'approval' : 'free'
  })

  function chooseMode(chosen: JoinMode) {
    if (isPaid.value !== (chosen === 'paid'))
      void toast(isPaid.value ? '付费圈暂不支持改为免费/审批加入' : '免费圈暂不支持改为付费加入')
    else if (!isPaid.value) form.needApproval = chosen === 'approval'
  }

  async function editPrice() {
    const title = circle.value?.type === 'PAID' ? '入圈价格（元）' : '年费价格（元）'
    const typed = await prompt({ title, value: String(form.price || '') })
    if (typed === undefined) return
    const price = readPrice(typed)
    if (!price) void toast('请输入有效价格')
    else form.price = price
  }

  async function editTags() {
    const typed = await prompt({
      title: '编辑标签',
      placeholder: '用逗号分隔，如：家居风水,零基础',
      value: form.tags.join(','),
    })
    if (typed !== undefined) form.tags = readTags(typed)
  }

  const { isUploading, pickCover } = useCoverUpload((address) => {
    form.cover = address
    void toast('封面已上传，保存后生效')
  })

  const { busy: isSaving, run } = useAction()

  async function save() {
    if (isSaving.value || isUploading.value) return
    if (!form.name.trim()) return toast('请输入圈子名称')
    const sent = snapshot()
    // Only these are sent: the others may have been changed by somebody else since.
    const changes = Object.fromEntries(
      Object.entries(listChanges()).map(([name, value]) => [
        name,
        typeof value === 'string' ? value.trim() : value,
      ]),
    )
    if (!(await run(() => updateCircle(circleId, changes), { fallback: '保存失败' }))) return
    markSaved(sent)
    circleRefresh.emit(circleId)
    void toastSuccess('已保存')
  }

  return {
    circle,
    error,
    load,
    form,
    unsaved,
    isPaid,
    mode,
    chooseMode,
    editPrice,
    editTags,
    isUploading,
    pickCover,
    isSaving,
    save,
  }
}
