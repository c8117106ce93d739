import { downloadFile } from './http'

/** Saves a picture or a film where the person finds it again: in a browser among the downloads. */
export async function saveToAlbum(source: Blob | string, name: string): Promise<void> {
  const blob = typeof source === 'string' ? await downloadFile(source) : source
  const path = URL.createObjectURL(blob)
  const link = document.createElement('a')
  link.href = path
  link.download = name
  link.click()
  setTimeout(() => URL.revokeObjectURL(path), 60_000) // the browser may still be reading
}
