import { html } from 'hono/html'

/** The frame of a page under /api/v1/dev, where a developer plays the outside world. */
export const drawDevPage = (title: string, body: ReturnType<typeof html>) => html`<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8" />
<meta name="viewport" content="width=device-width" />
<title>${title}</title>
<style>
  body { max-width: 26em; margin: 0 auto; padding: 24px 16px; font: 15px/1.6 sans-serif; color: #2c2c2c; background: #faf8f5 }
  h1 { font: 700 20px/1.4 serif }
  article { margin: 16px 0; padding: 16px; background: #fff; border: 1px solid #e8e3db; border-radius: 10px }
  b { font-size: 24px }
  button, input { box-sizing: border-box; display: block; width: 100%; height: 44px; margin-top: 8px; padding: 0 16px; font: inherit; background: #fff; border: 1px solid #d8d0c3; border-radius: 22px }
  form:first-of-type button:first-of-type { color: #fff; background: #c41e3a; border-color: #c41e3a }
</style>
<h1>${title}</h1>
${body}
</html>`
