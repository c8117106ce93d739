/** Shows a file in whatever the phone reads it with. Throws when nothing opens. */
export function openDocument(file: Blob): void {
  // Markup would run as a page of the app's own.
  const isMarkup = /html|xml|svg/i.test(file.type)
  const address = URL.createObjectURL(isMarkup ? file.slice(0, file.size, 'text/plain') : file)
  setTimeout(() => URL.revokeObjectURL(address), 60_000)
  if (!window.open(address, '_blank')) throw new Error('open:fail')
}

/** Opens the browser's dialog for printing. False where there is none. */
export function printPage(): boolean {
  if (typeof window.print !== 'function') return false
  window.print()
  return true
}
