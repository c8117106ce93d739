import DOMPurify from 'dompurify'
import { decodeHtmlEntities, escapeHtml, plainTextToParagraphs } from './articleText'

const tags =
  'p br hr h1 h2 h3 h4 h5 h6 b strong i em u s del ins sub sup small mark blockquote ul ol li dl dt dd a img ' +
  'table caption colgroup col thead tbody tfoot tr th td pre code figure figcaption div section article span'
const attributes = 'href src alt title style colspan rowspan start'

/** These disappear with what they hold; any other unknown element leaves its text. */
const richTextBlockedTags = 'object embed form input button textarea select option'

/** Nothing that could lie over the page, fetch a file or break the column. */
const styles = new Set(
  (
    'color background-color text-align text-indent text-decoration font-weight font-style font-size line-height ' +
    'letter-spacing vertical-align margin margin-top margin-bottom padding padding-left border border-left border-radius'
  ).split(' '),
)

const withoutRpx = (value: string, unit = '--rpx') =>
  value.replace(/(-?[\d.]+)rpx\b/g, `calc(var(${unit}) * $1)`)

/** As the app's own type: never smaller than can be read. */
const readableSize = (size: string) =>
  /^[\d.]+(px|rpx|pt|r?em|%)$/.test(size) ? `max(var(--least-type), ${withoutRpx(size, '--type')})` : size

function cleanStyle(style: string): string {
  return style
    .split(';')
    .map((declaration) => declaration.split(':').map((part) => part.trim()))
    .filter(([name, value, ...rest]) => {
      return (
        value &&
        !rest.length &&
        styles.has(name.toLowerCase()) &&
        /^(?!.*(url|expression)\s*\()[\w\s#%.,()+-]+$/i.test(value)
      )
    })
    .map(
      ([name, value]) =>
        `${name}: ${name.toLowerCase() === 'font-size' ? readableSize(value) : withoutRpx(value)}`,
    )
    .join('; ')
}

/** On the web, or on our own server. */
const webAddress = /^(https?:\/)?\//i

const purifier = DOMPurify(window)
purifier.addHook('uponSanitizeAttribute', (_, attribute) => {
  if (attribute.attrName === 'style') attribute.attrValue = cleanStyle(attribute.attrValue)
  if (attribute.attrName === 'src') attribute.keepAttr = webAddress.test(attribute.attrValue)
})

const imageAddress = /^https:\/\/[^\s<>"']+\.(jpe?g|png|webp|gif)(\?\S*)?$/i

/** A text without markup: paragraphs, or pictures when each line is the address of one. */
function writePlainText(text: string): string {
  const lines = text
    .split(/\r?\n/)
    .map((line) => line.trim())
    .filter(Boolean)
  if (!lines.every((line) => imageAddress.test(line))) return plainTextToParagraphs(text)
  return lines.map((line) => `<p><img src="${escapeHtml(line)}"></p>`).join('')
}

/** Turns whatever the server or a person has written into elements that may stand on a page. */
export function cleanRichText(content: string): DocumentFragment {
  const text = content.includes('<') ? content : decodeHtmlEntities(content)
  const html = /<\/?[a-z][^>]*>/i.test(text) ? text : writePlainText(text)
  const clean = purifier.sanitize(html, {
    ALLOWED_TAGS: tags.split(' '),
    ALLOWED_ATTR: attributes.split(' '),
    ALLOWED_URI_REGEXP: webAddress,
    ALLOW_DATA_ATTR: false,
    ALLOW_ARIA_ATTR: false,
    ADD_FORBID_CONTENTS: richTextBlockedTags.split(' '),
    RETURN_DOM_FRAGMENT: true,
  })!
  for (const paragraph of clean.querySelectorAll('p')) {
    if (!paragraph.textContent?.trim() && paragraph.querySelector('img')) paragraph.className = 'pictures'
  }
  for (const image of clean.querySelectorAll('img')) image.loading = 'lazy'
  return clean
}
