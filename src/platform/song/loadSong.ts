/**
 * Tells the browser of the Song font, whose files it then fetches as characters need them. No page waits for this, and
 * without it the device's own type stands. All faces at once would hold up a frame: the few that serve most characters
 * come first.
 */
export async function loadSong(): Promise<void> {
  await import('./firstFaces').catch(() => {})
  await import('./faces').catch(() => {})
}
