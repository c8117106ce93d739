let open: (() => void) | undefined

/** For a native shell: opens the app's page in the phone's settings, or else their first page. @public */
export function setSettingsOpener(opener: () => void): void {
  open = opener
}

/** False where there are none to open, as in a browser. */
export function openSystemSettings(): boolean {
  open?.()
  return Boolean(open)
}
