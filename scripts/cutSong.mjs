import { execFileSync } from 'node:child_process'
import { readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { Converter } from 'opencc-js/t2cn'
import subsetFont from 'subset-font'

// The Song font comes in a hundred files, and a page would need dozens of them. This cuts the characters that the app
// uses most into one file for each weight, and into another those of old texts that the hundred files lack. Run it
// again when the app's words have changed much, or a test misses a character.

const size = 1500
const folder = 'src/platform/song'
const signs = ' 0123456789¥·…—“”‘’、。，：；！？（）《》「」'

const usual = 'node_modules/@fontsource/noto-serif-sc'

/** All characters of the font: too many to come with every installation. */
const store = 'node_modules/.tmp/song'
const whole = '@expo-google-fonts/noto-serif-sc'
execFileSync('npm', ['install', '--no-audit', '--no-fund', '--prefix', store, `${whole}@0.4.3`])
const wholeNames = { 400: '400Regular/NotoSerifSC_400Regular.ttf', 700: '700Bold/NotoSerifSC_700Bold.ttf' }

/** How often each character stands in these files. */
function countCharacters(names) {
  const counts = new Map()
  for (const root of ['src', 'server'])
    for (const file of readdirSync(root, { recursive: true }).sort())
      if (names.test(file))
        for (const [character] of readFileSync(`${root}/${file}`, 'utf8').matchAll(/\p{sc=Han}/gu))
          counts.set(character, (counts.get(character) ?? 0) + 1)
  return counts
}

const counts = countCharacters(/(?<!\.test)\.(ts|vue)$/)
const commonest = [...counts.keys()].sort((a, b) => counts.get(b) - counts.get(a)).slice(0, size)

const sheet = readFileSync(`${usual}/400.css`, 'utf8')
const ranges = [...sheet.matchAll(/U\+(\w+)(?:-(\w+))?/gi)].map(([, from, to = from]) => [
  Number.parseInt(from, 16),
  Number.parseInt(to, 16),
])
const isLacking = (character) =>
  !ranges.some(([from, to]) => from <= character.codePointAt(0) && character.codePointAt(0) <= to)
// The dictionary of all characters is for the naming tool, which shows few of them.
const read = [...countCharacters(/(?<!\.test)\.(ts|vue)$|(?<!characters)\.txt$/).keys()]
const rare = [...new Set([...read, ...read.map(Converter({ from: 't', to: 'cn' }))])].filter(isLacking)

async function cutOut(name, chosen, findSource) {
  const characters = chosen.sort()
  const range = characters.map((character) => `U+${character.codePointAt(0).toString(16)}`).join(',')
  let css = '/* Written by `npm run cut-song`. */\n'
  for (const weight of [400, 700]) {
    const source = readFileSync(findSource(weight))
    const cut = await subsetFont(source, characters.join(''), { targetFormat: 'woff2' })
    writeFileSync(`${folder}/${name}-${weight}.woff2`, cut)
    css += `@font-face {
  font-family: "Song Common";
  font-weight: ${weight};
  font-display: swap;
  src: url("./${name}-${weight}.woff2") format("woff2");
  unicode-range: ${range};
}
`
  }
  writeFileSync(`${folder}/${name}.css`, css)
}

await cutOut(
  'common',
  [...signs, ...commonest],
  (weight) => `${usual}/files/noto-serif-sc-chinese-simplified-${weight}-normal.woff2`,
)
await cutOut('rare', rare, (weight) => `${store}/node_modules/${whole}/${wholeNames[weight]}`)
