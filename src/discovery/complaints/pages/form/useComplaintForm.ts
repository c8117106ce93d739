import { computed, onScopeDispose, ref, shallowRef } from 'vue'
import { useAction } from '@/core/page/useAction'
import { useStoredText } from '@/core/page/useStoredText'
import { uploadImage } from '@/core/server/uploads'
import { complaintApi } from '@/discovery/complaints/complaintApi'
import { composeReason } from '@/discovery/complaints/contentReport'
import { toast, withLoadingMask } from '@/platform/dialogs'
import { type LocalFile, releaseFile, shrinkImage } from '@/platform/pickers'

export const reportReasons = [
  { id: 'inappropriate', label: '违规内容', description: '违反平台规定或法律法规的内容' },
  { id: 'pornography', label: '色情低俗', description: '包含色情、低俗或不雅内容' },
  { id: 'spam', label: '垃圾广告', description: '发布垃圾信息或恶意推广广告' },
  { id: 'inducement', label: '诱导分享', description: '诱导用户分享、关注或点击' },
  { id: 'copyright', label: '侵权内容', description: '侵犯他人知识产权或原创内容' },
  { id: 'harassment', label: '骚扰辱骂', description: '对他人进行骚扰、辱骂或人身攻击' },
  { id: 'fraud', label: '欺诈行为', description: '存在欺诈、诈骗或虚假宣传' },
  { id: 'other', label: '其他问题', description: '其他需要举报的违规行为' },
]

/** One after the other, so that they keep their order. One that fails is left out. */
async function uploadEvidence(pictures: LocalFile[]): Promise<string[]> {
  const addresses: string[] = []
  for (const { file } of pictures)
    addresses.push(
      await shrinkImage(file)
        .then((small) => uploadImage(small))
        .catch(() => ''),
    )
  return addresses.filter(Boolean)
}

export function useComplaintForm(targetType: string, targetId: string) {
  const reasonId = useStoredText(`draft:complaint-reason:${targetType}:${targetId}`)
  const reason = computed(() => reportReasons.find(({ id }) => id === reasonId.value))
  const details = useStoredText(`draft:complaint:${targetType}:${targetId}`)
  const pictures = shallowRef<LocalFile[]>([])
  onScopeDispose(() => pictures.value.forEach(releaseFile))
  const needsDetails = computed(() => reason.value?.id === 'other')
  const isComplete = computed(
    () => Boolean(reason.value) && (!needsDetails.value || details.value.trim() !== ''),
  )
  const filed = ref<{ id: string; lostPictures: number }>()
  const { busy, run } = useAction()

  async function send(label: string) {
    const picked = pictures.value
    const evidence = picked.length ? await withLoadingMask(uploadEvidence(picked), '上传凭证…') : []
    const id = await complaintApi.file({
      targetType,
      targetId,
      reason: composeReason(label, details.value, evidence),
    })
    filed.value = { id, lostPictures: picked.length - evidence.length }
    reasonId.value = details.value = ''
  }

  async function submit() {
    if (!reason.value) return toast('请选择举报类型')
    if (!isComplete.value) return
    if (!targetId) return toast('举报对象缺失，请从内容页进入')
    const { label } = reason.value
    await run(() => send(label), { fallback: '提交失败，请稍后重试' })
  }

  return { reason, reasonId, details, pictures, needsDetails, isComplete, filed, busy, submit }
}
