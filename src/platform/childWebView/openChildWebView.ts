import type { ChildWebViewOpener } from './childWebView'
import { openForeignFrame, openMirroredFrame } from './frames'
import { hasSiteMirror } from './siteMirror'

let openNative: ChildWebViewOpener | undefined

/** For a native shell, and for tests. */
export function setChildWebViewOpener(opener: ChildWebViewOpener | undefined): void {
  openNative = opener
}

export const openChildWebView: ChildWebViewOpener = (options) =>
  (openNative ?? (hasSiteMirror ? openMirroredFrame : openForeignFrame))(options)
