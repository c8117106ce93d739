/** Some hosts draw a button of their own over the top right corner of the app. A browser has none. */
type MenuButtonQuery = () => { left?: number } | undefined

let query: MenuButtonQuery | undefined

/** For a shell: how to ask where its button stands, in px. */
export function setMenuButtonQuery(shellQuery: MenuButtonQuery | undefined): void {
  query = shellQuery
}

/** How many px the controls at the right end of a top bar must keep free. */
export function getMenuButtonInset(gap = 8): number {
  try {
    const left = query?.()?.left ?? 0
    const width = window.innerWidth || window.screen.width
    return left > 0 && left < width ? Math.ceil(width - left + Math.max(0, gap)) : 0
  } catch {
    return 0
  }
}
