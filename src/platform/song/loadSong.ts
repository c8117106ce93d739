/**
 * Tells the browser of the Song font, whose files it then fetches as characters need them. No page waits for this, and
 * without it the device's own type stands.
 */
export async function loadSong(): Promise<void> {
  await import('./faces').catch(() => {})
}
