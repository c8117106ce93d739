import { html, raw } from 'hono/html'

const styles = `
* { box-sizing: border-box; margin: 0 }
html { background: #faf8f5; color: #2c2c2c; font: 15px/1.6 sans-serif }
body { padding: 0 16px 24px }
h1, h2, .tool b, .glyphs td { font-family: 'Noto Serif SC', 'Noto Serif CJK SC', 'Songti SC', serif }
h1 { margin: 0 -16px 20px; padding: 14px; background: #7d2a25; color: #fdf6e9; font-size: 18px; letter-spacing: 2px; text-align: center }
h2 { font-size: 20px }
a { color: inherit; text-decoration: none }
small, th { color: #666; font-size: 12px; font-weight: 400 }
p { margin: 12px 0 }
.centre { text-align: center }
.box { margin: 14px 0; padding: 4px 16px; border: 1px solid #e6d7ba; background: #fff }
.box > * + * { border-top: 1px solid #f0ebe2 }
.tool, label { display: flex; align-items: center; gap: 14px; min-height: 56px; padding: 10px 0 }
.tool i { flex: none; width: 44px; border: 1px solid #c9a96e; border-radius: 50%; color: #7d2a25; font: 700 20px/42px serif; text-align: center }
.tool b { display: block; font-size: 16px }
input { flex: 1; min-width: 0; border: 0; background: none; font: inherit; text-align: right }
button, .button { display: block; width: 100%; margin: 12px 0; padding: 10px; border: 1px solid #7d2a25; background: none; color: #7d2a25; font: inherit; text-align: center }
.main { background: #7d2a25; color: #fff }
table { width: 100%; margin: 10px 0; border-collapse: collapse; table-layout: fixed; text-align: center }
td, th { padding: 4px 0; font-size: 13px }
.glyphs td { font-size: 30px; font-weight: 700; line-height: 1.2 }
nav { position: fixed; inset: auto 0 0; display: flex; background: #fff; box-shadow: 0 -1px #e8e3db }
nav a { flex: 0 0 25%; font-size: 13px; line-height: 50px; text-align: center }
`

export type Markup = ReturnType<typeof html>

export const drawSitePage = (title: string, body: Markup) => html`<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8" />
<meta name="viewport" content="width=device-width, initial-scale=1" />
<title>${title}</title>
<style>${raw(styles)}</style>
<body><h1>${title}</h1>${body}</body>
</html>`
