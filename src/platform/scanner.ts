import { createApp } from 'vue'
import { takeBackPress } from './backPress'
import { focus } from './focus'

/**
 * Reads a QR code with the camera. Resolves its text exactly as it stands, or undefined when the person closes the
 * scanner; rejects when there is no camera or it is refused.
 */
export async function scanCode(): Promise<string | undefined> {
  const { default: ScannerView } = await import('./ScannerView.vue')
  const camera = await navigator.mediaDevices.getUserMedia({ video: { facingMode: 'environment' } })
  return new Promise((resolve) => {
    const finish = (text?: string) => {
      for (const track of camera.getTracks()) track.stop()
      view.unmount()
      frame.remove()
      release()
      resolve(text)
    }
    const release = takeBackPress(finish)
    const frame = document.body.appendChild(document.createElement('div'))
    const view = createApp(ScannerView, { camera, onRead: finish, onClose: () => finish() })
    view.mount(frame)
    focus(frame.querySelector<HTMLElement>('.scanner'))
  })
}
