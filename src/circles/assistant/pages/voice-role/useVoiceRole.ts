import { computed, ref, watch } from 'vue'
import {
  type CircleVoiceAgent,
  toVoiceRoleDraft,
  type VoiceRoleDraft,
  validateVoiceRoleDraft,
} from '@/circles/assistant/voiceRole'
import {
  fetchCircleVoiceAgent,
  saveCircleVoiceAgent,
  submitCircleVoiceAgent,
} from '@/circles/assistant/voiceRoleApi'
import { useAction } from '@/core/page/useAction'
import { usePageContent } from '@/core/page/usePageContent'
import { useRevisedForm } from '@/core/page/useRevisedForm'
import { toast, toastSuccess } from '@/platform/dialogs'

export function useVoiceRole(circleId: string) {
  const content = usePageContent(async () => ({ role: await fetchCircleVoiceAgent(circleId) }), undefined, {
    id: circleId,
    needsAccount: true,
    keepOnFailure: true,
  })
  const isLocked = computed(() => content.value?.role?.status === 'PENDING_REVIEW')

  const draft = useRevisedForm(() => `draft:voice-role:${circleId}`, toVoiceRoleDraft())
  watch(
    () => content.value,
    (loaded) => loaded && draft.begin(toVoiceRoleDraft(loaded.role)),
  )
  const form = computed(() => (isLocked.value ? toVoiceRoleDraft(content.value?.role) : draft.form))
  const field = (name: keyof VoiceRoleDraft) =>
    computed({
      get: () => form.value[name],
      set: (text) => void Object.assign(draft.form, { [name]: text }),
    })

  const errors = ref<ReturnType<typeof validateVoiceRoleDraft>>({})
  const { busy, run } = useAction()

  function send(key: string, fallback: string, done: string, call: () => Promise<CircleVoiceAgent>) {
    if (isLocked.value) return
    errors.value = validateVoiceRoleDraft(form.value)
    const [firstError] = Object.values(errors.value)
    if (firstError) return void toast(firstError)
    const sent = draft.snapshot()
    async function work() {
      const role = await call()
      draft.markSaved(sent)
      content.value = { role }
      void toastSuccess(done)
    }
    void run(work, { key, fallback })
  }

  const store = () => saveCircleVoiceAgent(circleId, form.value)
  const save = () => send('save', '保存失败', '草稿已保存', store)
  const submit = () =>
    send('submit', '提交失败', '已提交审核', () => store().then(() => submitCircleVoiceAgent(circleId)))

  return { content, isLocked, unsaved: draft.unsaved, field, errors, busy, save, submit }
}
