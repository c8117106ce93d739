import type { Plugin } from 'vite'

const sheets = /(noto-serif-sc\/\d00|\/song\/common)\.css$/

/** Names the package's font "Song", and lets a device that has a Song font of its own download nothing. */
export function songFaces(): Plugin {
  return {
    name: 'song-faces',
    enforce: 'pre',
    // A sheet would else carry the smallest font files in it, needed or not.
    config: () => ({ build: { assetsInlineLimit: (file) => (file.endsWith('.woff2') ? false : undefined) } }),
    transform: {
      filter: { id: sheets },
      handler: (css) => ({
        map: null,
        code: css
          .replaceAll("'Noto Serif SC'", 'Song')
          .replace(/src: (url\(.*?\))[^;]*/g, (_, woff2: string) => {
            const style = woff2.includes('-700') ? 'Bold' : 'Regular'
            return `src: local(STSongti-SC-${style}), local(NotoSerifCJKsc-${style}), ${woff2} format("woff2")`
          }),
      }),
    },
  }
}
