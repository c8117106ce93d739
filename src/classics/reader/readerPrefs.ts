import { readStorage, writeStorage } from '@/platform/storage'
import { type ReaderThemeKey, readerThemes } from './readerThemes'

/** How books look on this device. */
export interface ReaderPrefs {
  theme: ReaderThemeKey
  /** One of `fontSizes`. */
  fontIdx: number
  /** From 0 to 100. */
  brightness: number
  scriptMode: 'simplified' | 'original'
}

/** In rpx. */
export const fontSizes = [30, 34, 38, 44, 50]

const prefsKey = 'classics_reader_pref'

const within = (value: number, most: number) => Math.min(Math.max(value, 0), most)

export function loadReaderPrefs(): ReaderPrefs {
  const { theme, fontIdx, brightness, scriptMode } = Object(readStorage(prefsKey))
  return {
    theme: Object.hasOwn(readerThemes, theme) ? theme : 'yangpi',
    fontIdx: Number.isInteger(fontIdx) ? within(fontIdx, fontSizes.length - 1) : 1,
    brightness: Number.isFinite(brightness) ? within(Math.round(brightness), 100) : 100,
    scriptMode: scriptMode === 'original' ? 'original' : 'simplified',
  }
}

export const saveReaderPrefs = (prefs: ReaderPrefs): void => writeStorage(prefsKey, prefs)

/** For the text of a book, read or listened to. */
export const fontSizeOf = (fontIdx: number): string => `calc(${fontSizes[fontIdx]} * var(--type))`

/** How much larger than usual the reader sets what explains the text. It never gets smaller. */
export const zoomOf = (fontIdx: number): number => Math.max(1, fontSizes[fontIdx] / fontSizes[1])

/** The opacity of the dark layer over the page. */
export const dimmingOf = (brightness: number): number => ((100 - brightness) / 100) * 0.7
