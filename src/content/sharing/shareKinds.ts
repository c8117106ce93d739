/** What is shared, and the cover of a thing without a picture: one character on two colours. */
export const shareKinds = {
  classic: { label: '经典古籍', glyph: '典', colours: '#474852, #25262d' },
  article: { label: '精选文章', glyph: '文', colours: '#9e543f, #6f3028' },
  video: { label: '短视频', glyph: '映', colours: '#42556d, #263747' },
  live: { label: '直播内容', glyph: '播', colours: '#9f433b, #682b27' },
  course: { label: '精品课程', glyph: '课', colours: '#856147, #583a2b' },
  product: { label: '严选好物', glyph: '物', colours: '#957047, #62472e' },
  circle: { label: '兴趣圈子', glyph: '圈', colours: '#52677c, #314655' },
  station: { label: '主题分站', glyph: '站', colours: '#7f5743, #4d342b' },
  activity: { label: '精选活动', glyph: '惠', colours: '#a9413d, #6e292d' },
  agent: { label: 'AI 学伴', glyph: '智', colours: '#376fc6, #7740bd' },
  tool: { label: '国学工具', glyph: '术', colours: '#4d7766, #2f5548' },
}
export type ShareKind = keyof typeof shareKinds
