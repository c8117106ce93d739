import type { html } from 'hono/html'

type Panel = () => ReturnType<typeof html>

export const deskPanels = new Map<string, Panel>()

/** A part of /api/v1/dev/desk, for what never happens by itself, such as an encoder that connects. */
export const addDeskPanel = (title: string, draw: Panel): void => void deskPanels.set(title, draw)
