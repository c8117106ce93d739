import { existsSync, readFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import type { Plugin } from 'postcss'

/** A widget lists the sheets of all that it is made of, so it lists more of them than any of its parts does. */
function rankOf(sheet: string): number {
  const list = join(dirname(sheet), 'style/index.mjs')
  return existsSync(list) ? readFileSync(list, 'utf8').split('.css').length - 1 : 0
}

/**
 * Vant's sheets come with the pages that need them, in any order: a popup's white could paint over a toast. So each lies
 * in a cascade layer: over our reset, over the widgets that it is made of, and under all our other styles.
 */
export function widgetLayers(): Plugin {
  return {
    postcssPlugin: 'widget-layers',
    Once(root, { AtRule }) {
      const sheet = root.source?.input.file
      if (!sheet?.match(/[\\/]vant[\\/]/)) return
      const layers = ['reset', ...Array.from({ length: rankOf(sheet) + 1 }, (_, rank) => `vant${rank}`)]
      const own = new AtRule({ name: 'layer', params: layers.at(-1) }).append(root.nodes)
      root.append(new AtRule({ name: 'layer', params: layers.join(', ') }), own)
    },
  }
}
