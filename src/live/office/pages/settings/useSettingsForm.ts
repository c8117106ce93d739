import { computed, reactive, ref, watch } from 'vue'
import { usePageContent } from '@/core/page/usePageContent'
import { liveApi } from '@/live/service/liveApi'
import type { LiveSettings } from '@/live/service/officeRecords'
import { readStorage, removeStorage, writeStorage } from '@/platform/storage'

const draftKey = 'draft:live-settings'

/** The host's settings as a form. What is changed stays on the device until it is saved. */
export function useSettingsForm() {
  const savedJson = ref('')

  async function readForm() {
    const saved = await liveApi.getSettings()
    savedJson.value = JSON.stringify(saved)
    return reactive(readStorage<LiveSettings>(draftKey, saved))
  }
  const settings = usePageContent(readForm, undefined, { needsAccount: true, once: true })

  const formJson = computed(() => JSON.stringify(settings.value))
  const hasChanges = computed(() => formJson.value !== savedJson.value)
  watch([formJson, hasChanges], () => {
    if (!settings.value) return
    if (hasChanges.value) writeStorage(draftKey, settings.value)
    else removeStorage(draftKey)
  })

  async function send(form: LiveSettings) {
    const sent = JSON.stringify(form)
    await liveApi.saveSettings(form)
    savedJson.value = sent
  }

  return { settings, hasChanges, send }
}
