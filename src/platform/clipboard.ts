/**
 * Copies a text. Call it within the tap: a promised text may come later, as from the server, and a browser that would
 * refuse by then has already agreed. Rejects when nothing was copied.
 */
export async function copyText(text: string | Promise<string>): Promise<void> {
  const isCopied = await writeText(text).then(
    () => true,
    () => false,
  )
  if (!isCopied && !copySelection(await text)) throw new Error('copy:fail')
}

async function writeText(text: string | Promise<string>): Promise<void> {
  const { clipboard } = navigator
  if (typeof text === 'string' || typeof ClipboardItem === 'undefined' || !clipboard.write)
    return clipboard.writeText(await text)
  const blob = text.then((copied) => new Blob([copied], { type: 'text/plain' }))
  blob.catch(() => {}) // a browser that refuses at once never waits for it
  return clipboard.write([new ClipboardItem({ 'text/plain': blob })])
}

/** The old way, for pages that are not served over https and for web views that refuse the new one. */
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
