/** The commonest characters alone: two files, and so cheap enough for the start. */
export async function loadCommonSong(): Promise<void> {
  await import('./common.css').catch(() => {})
}

/**
 * Tells the browser of the whole Song font, whose files it then fetches as characters need them. No page waits for
 * this, and without it the device's own type stands.
 */
export async function loadSong(): Promise<void> {
  await Promise.all([loadCommonSong(), import('./faces').catch(() => {})])
}
