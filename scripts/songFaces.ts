import type { Plugin } from 'vite'

const sheets = /noto-serif-sc\/\d00\.css$/

/** Names the package's font "Song", and keeps only its woff2 files. */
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
          .replace(/src: (url\(.*?\))[^;]*/g, 'src: $1 format("woff2")'),
      }),
    },
  }
}
