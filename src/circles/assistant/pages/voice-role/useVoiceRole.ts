import { computed, ref } from 'vue'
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
import { useStoredForm } from '@/core/page/useStoredForm'
import { toast, toastSuccess } from '@/platform/dialogs'

export function useVoiceRole(circleId: string) {
  const content = usePageContent(async () => ({ role: await fetchCircleVoiceAgent(circleId) }), undefined, {
    id: circleId,
    needsAccount: true,
    keepOnFailure: true,
  })
  const isLocked = computed(() => content.value?.role?.status === 'PENDING_REVIEW')

  /** What has been typed and not saved lies over the server's record, also after a reload. */
  const unsaved = useStoredForm(`draft:voice-role:${circleId}`, { edits: {} as Partial<VoiceRoleDraft> })
  const form = computed(() => ({
    ...toVoiceRoleDraft(content.value?.role),
    ...(!isLocked.value && unsaved.edits),
  }))
  const field = (name: keyof VoiceRoleDraft) =>
    computed({
      get: () => form.value[name],
      set(text) {
        unsaved.edits = { ...unsaved.edits, [name]: text }
      },
    })

  const errors = ref<ReturnType<typeof validateVoiceRoleDraft>>({})
  const { busy, run } = useAction()

  function send(key: string, fallback: string, done: string, call: () => Promise<CircleVoiceAgent>) {
    if (isLocked.value) return
    errors.value = validateVoiceRoleDraft(form.value)
    const [firstError] = Object.values(errors.value)
    if (firstError) return void toast(firstError)
    const sent = JSON.stringify(form.value)
    async function work() {
      const role = await call()
      if (JSON.stringify(form.value) === sent) unsaved.edits = {} // what was typed meanwhile stays
      content.value = { role }
      void toastSuccess(done)
    }
    void run(work, { key, fallback })
  }

  const store = () => saveCircleVoiceAgent(circleId, form.value)
  const save = () => send('save', '保存失败', '草稿已保存', store)
  const submit = () =>
    send('submit', '提交失败', '已提交审核', () => store().then(() => submitCircleVoiceAgent(circleId)))

  return { content, isLocked, field, errors, busy, save, submit }
}
