/** What a browser shows without running anything in it. Any other type may run as a page of the app's own. */
const shownTypes = /^(application\/pdf|image\/(avif|bmp|gif|jpeg|png|webp)|(audio|video)\/[\w.-]+)$/

/** Shows a file in whatever the phone reads it with, or saves it under its name. Throws when nothing opens. */
export function openDocument(file: Blob, name = ''): void {
  const type = file.type.split(';')[0].trim()
  const charset = /;\s*charset=([\w-]+)/.exec(file.type)?.[1] ?? 'utf-8'
  if (type.startsWith('text/')) showFile(file, `text/plain;charset=${charset}`)
  else if (shownTypes.test(type)) showFile(file, type)
  else saveFile(file, name)
}

function showFile(file: Blob, type: string): void {
  if (!window.open(lendAddress(file.slice(0, file.size, type)), '_blank')) throw new Error('open:fail')
}

/** Leaves a file among the browser's downloads. */
export function saveFile(file: Blob, name: string): void {
  const link = document.createElement('a')
  link.href = lendAddress(file)
  link.download = name
  link.click()
}

function lendAddress(file: Blob): string {
  const address = URL.createObjectURL(file)
  setTimeout(() => URL.revokeObjectURL(address), 60_000) // the browser may still be reading
  return address
}

/** Opens the browser's dialog for printing. False where there is none. */
export function printPage(): boolean {
  if (typeof window.print !== 'function') return false
  window.print()
  return true
}
