import { expect, test } from 'vitest'
import { buildArticleHtml, buildAutoExcerpt, parseArticleHtml } from './articleText'

test.each([
  [
    '## 标题\n正文\n[图1]\n结尾',
    ['u1', 'u2'],
    '<h2>标题</h2><p>正文</p><img src="u1" /><p>结尾</p><img src="u2" />',
  ],
  ['##标题\n#### 小题\n### 三级', [], '<p>##标题</p><p>#### 小题</p><h3>三级</h3>'],
  ['前[图1]后[图1][图0][图3]', ['u1'], '<p>前</p><img src="u1" /><p>后</p><img src="u1" />'],
  ['> 1 < 2 & 3', ['a"b'], '<p>&gt; 1 &lt; 2 &amp; 3</p><img src="a&quot;b" />'],
])('%j is sent as %s', (text, images, html) => {
  expect(buildArticleHtml(text, images)).toBe(html)
})

test.each([
  ['## 标题\n\n第一段\n\n第二段', ['u1'], '## 标题\n第一段\n第二段\n\n[图1]', ['u1']],
  ['第一段\n[图1]\n第二段', ['u1'], '第一段\n\n[图1]\n第二段', ['u1']],
  ['[图2]\n中间\n[图1]', ['u1', 'u2'], '[图1]\n中间\n\n[图2]', ['u2', 'u1']],
  ['> 1 < 2 & "3"', ['a"b&c'], '> 1 < 2 & "3"\n\n[图1]', ['a"b&c']],
])('%j comes back to its writer', (text, images, readText, readImages) => {
  expect(parseArticleHtml(buildArticleHtml(text, images))).toEqual({ text: readText, images: readImages })
})

test.each([
  [' 没有标签 ', ' 没有标签 '],
  ['&lt;p&gt;一段&lt;/p&gt;', '一段'],
  ['<h1>题</h1><div>一<br>二&nbsp;三</div><script>x</script>', '## 题\n一\n二 三'],
])('%s written elsewhere reads %s', (html, text) => {
  expect(parseArticleHtml(html)).toEqual({ text, images: [] })
})

test('the excerpt has neither marks nor pictures', () => {
  expect(buildAutoExcerpt('## 标题\n[图1]\n正文')).toBe('标题 正文')
})
