import type { Browser } from 'playwright-core'

export function needChromium(): string
export function launchBrowser(switches?: string[]): Promise<Browser>
