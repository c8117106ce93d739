import { createEvent } from './events'
import { type LocalFile, toLocalFile } from './pickers'

export interface Recording extends LocalFile {
  /** In milliseconds. */
  duration: number
}

export const recordingStarted = createEvent()
export const recordingStopped = createEvent<Recording>()
export const recordingFailed = createEvent<Error>()

const longest = 600_000
const types = { 'audio/mp4': 'm4a', 'audio/webm': 'webm', 'audio/ogg': 'ogg' }

let current: MediaRecorder | undefined

/** The app has one recorder. Rejects when the microphone is refused or already records. */
export async function startRecording(limit = longest): Promise<void> {
  if (current) throw new Error('recorder:fail already recording')
  const microphone = await navigator.mediaDevices.getUserMedia({ audio: true })
  const type = Object.keys(types).find((one) => MediaRecorder.isTypeSupported(one)) ?? ''
  const recorder = new MediaRecorder(microphone, { mimeType: type })
  const pieces: Blob[] = []
  const startedAt = performance.now()
  const timer = setTimeout(stopRecording, Math.min(limit, longest))
  const end = () => {
    clearTimeout(timer)
    current = undefined
    for (const track of microphone.getTracks()) track.stop()
  }
  recorder.ondataavailable = ({ data }) => pieces.push(data)
  recorder.onerror = () => {
    end()
    recordingFailed.emit(new Error('recorder:fail'))
  }
  recorder.onstop = () => {
    end()
    const ending = types[type as keyof typeof types] ?? 'webm'
    const file = new File(pieces, `recording-${Date.now()}.${ending}`, { type })
    recordingStopped.emit({ ...toLocalFile(file), duration: performance.now() - startedAt })
  }
  current = recorder
  recorder.start()
  recordingStarted.emit()
}

export function stopRecording(): void {
  if (current?.state === 'recording') current.stop()
}
