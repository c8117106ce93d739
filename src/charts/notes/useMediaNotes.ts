import { onScopeDispose, reactive, ref } from 'vue'
import { createAudioPlayer } from '@/platform/audio'
import { toast } from '@/platform/dialogs'
import { previewImages } from '@/platform/imagePreview'
import { pickImages, releaseFile } from '@/platform/pickers'
import * as recorder from '@/platform/recorder'

export interface VoiceNote {
  url: string
  /** In whole seconds. */
  duration: number
}

const longestRecording = 600_000
const refused = '录音失败，请检查麦克风权限'

/** Recordings and pictures beside the notes of a page, under the key of each note. They are gone with the page. */
export function useMediaNotes() {
  const voiceNotes = ref<Record<string, VoiceNote[]>>({})
  const imageNotes = ref<Record<string, string[]>>({})
  /** The note that is being recorded. */
  const recordingKey = ref('')
  const recordingTime = ref(0)
  /** The note's key, "-" and the position of what is playing. */
  const playingId = ref('')
  let timer: ReturnType<typeof setInterval> | undefined
  let player: ReturnType<typeof createAudioPlayer> | undefined

  function endRecording() {
    clearInterval(timer)
    recordingKey.value = ''
  }

  async function startRecording(key: string): Promise<void> {
    if (recordingKey.value) return
    recordingKey.value = key
    recordingTime.value = 0
    try {
      await recorder.startRecording(longestRecording)
    } catch {
      endRecording()
      void toast(refused)
      return
    }
    if (recordingKey.value !== key) return recorder.stopRecording() // the page was left meanwhile
    timer = setInterval(() => recordingTime.value++, 1000)
  }

  recorder.recordingStopped.on(({ path, duration }) => {
    const key = recordingKey.value
    if (!key) return
    const voice = { url: path, duration: Math.round(duration / 1000) }
    voiceNotes.value[key] = [...(voiceNotes.value[key] ?? []), voice]
    endRecording()
  })
  recorder.recordingFailed.on(() => {
    if (!recordingKey.value) return
    endRecording()
    void toast(refused)
  })

  function stopVoice() {
    player?.destroy()
    player = undefined
    playingId.value = ''
  }

  function playVoice(url: string, id: string) {
    stopVoice()
    player = createAudioPlayer()
    player.ended.on(stopVoice)
    player.interrupted.on(stopVoice)
    player.failed.on(() => {
      stopVoice()
      void toast('播放失败')
    })
    player.play(url)
    playingId.value = id
  }

  function deleteVoice(key: string, index: number) {
    stopVoice()
    const [voice] = voiceNotes.value[key].splice(index, 1)
    releaseFile({ path: voice.url })
  }

  async function chooseImage(key: string): Promise<void> {
    const pictures = await pickImages({ count: 9 })
    imageNotes.value[key] = [...(imageNotes.value[key] ?? []), ...pictures.map(({ path }) => path)]
  }

  function deleteImage(key: string, index: number) {
    const [path] = imageNotes.value[key].splice(index, 1)
    releaseFile({ path })
  }

  onScopeDispose(() => {
    const isRecording = recordingKey.value !== ''
    endRecording()
    if (isRecording) recorder.stopRecording()
    stopVoice()
    for (const { url } of Object.values(voiceNotes.value).flat()) releaseFile({ path: url })
    for (const path of Object.values(imageNotes.value).flat()) releaseFile({ path })
  })

  return reactive({
    ...{ voiceNotes, imageNotes, recordingKey, recordingTime, playingId },
    ...{ startRecording, stopRecording: recorder.stopRecording, playVoice, stopVoice, deleteVoice },
    ...{ chooseImage, deleteImage, previewImage: previewImages },
  })
}

export type MediaNotes = ReturnType<typeof useMediaNotes>
