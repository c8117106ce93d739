import { saveFile } from './documents'
import { downloadFile } from './http'

/** Saves a picture or a film where the person finds it again: in a browser among the downloads. */
export async function saveToAlbum(source: Blob | string, name: string): Promise<void> {
  saveFile(typeof source === 'string' ? await downloadFile(source) : source, name)
}
