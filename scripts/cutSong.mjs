import { readdirSync, readFileSync, writeFileSync } from 'node:fs'
import subsetFont from 'subset-font'

// The Song font comes in a hundred files, and a page would need dozens of them. This cuts the characters that the app
// uses most into one file for each weight. Run it again when the app's words have changed much.

const size = 1500
const folder = 'src/platform/song'
const signs = ' 0123456789¥·…—“”‘’、。，：；！？（）《》「」'

const counts = new Map()
for (const root of ['src', 'server']) {
  for (const file of readdirSync(root, { recursive: true }).sort()) {
    if (!/(?<!\.test)\.(ts|vue)$/.test(file)) continue
    for (const [character] of readFileSync(`${root}/${file}`, 'utf8').matchAll(/[\u4e00-\u9fff]/g)) {
      counts.set(character, (counts.get(character) ?? 0) + 1)
    }
  }
}
const commonest = [...counts.keys()].sort((a, b) => counts.get(b) - counts.get(a)).slice(0, size)
const characters = [...signs, ...commonest].sort()
const range = characters.map((character) => `U+${character.charCodeAt(0).toString(16)}`).join(',')

let sheet = '/* Written by `npm run cut-song`. */\n'
for (const weight of [400, 700]) {
  const whole = `node_modules/@fontsource/noto-serif-sc/files/noto-serif-sc-chinese-simplified-${weight}-normal.woff2`
  const cut = await subsetFont(readFileSync(whole), characters.join(''), { targetFormat: 'woff2' })
  writeFileSync(`${folder}/common-${weight}.woff2`, cut)
  sheet += `@font-face {
  font-family: "Song Common";
  font-weight: ${weight};
  font-display: swap;
  src: url("./common-${weight}.woff2") format("woff2");
  unicode-range: ${range};
}
`
}
writeFileSync(`${folder}/common.css`, sheet)
