/**
 * Copies a text. Call it within the tap: a promised text may come later, as from the server, and a browser that would
 * refuse by then has already agreed. Rejects when nothing was copied.
 */
export async function copyText(text: string | Promise<string>): Promise<void> {
  if (typeof text !== 'string') {
    if (typeof ClipboardItem === 'undefined' || !navigator.clipboard?.write) return copyText(await text)
    const blob = text.then((copied) => new Blob([copied], { type: 'text/plain' }))
    blob.catch(() => {}) // a browser that refuses at once never waits for it
    return navigator.clipboard.write([new ClipboardItem({ 'text/plain': blob })])
  }
  if (navigator.clipboard?.writeText) return navigator.clipboard.writeText(text)
  if (!copySelection(text)) throw new Error('copy:fail')
}

/** The old way, for pages that are not served over https. */
function copySelection(text: string): boolean {
  const field = document.createElement('textarea')
  field.value = text
  field.readOnly = true
  field.style.cssText = 'position: fixed; opacity: 0'
  document.body.append(field)
  field.select()
  try {
    return document.execCommand('copy')
  } finally {
    field.remove()
  }
}
