interface ReleaseItem {
  title: string
  description?: string
}

interface Release {
  version: string
  versionName: string
  title: string
  subtitle: string
  publishedAt: string
  features: ReleaseItem[]
  optimizations: ReleaseItem[]
  fixes: ReleaseItem[]
}

/** What the newest version brings. */
export const release: Release = {
  version: '3.2.0',
  versionName: '国学焕新版',
  title: '发现新版本',
  subtitle: '我们带来了诸多新功能与体验优化',
  publishedAt: '2025-11-08',
  features: [
    { title: '全新国学排盘工具', description: '新增六爻、梅花易数、奇门遁甲等排盘工具' },
    { title: 'AI 智能解读', description: '排盘之后轻点一下，请 AI 为你讲解' },
    { title: '专家连麦咨询', description: '与老师实时语音、视频，当面请教' },
  ],
  optimizations: [
    { title: '首页加载速度提升 40%', description: '改进资源加载，打开更快' },
    { title: '排盘结果展示优化', description: '重新设计结果页，层次更清楚' },
  ],
  fixes: [{ title: '修复部分机型闪退问题' }, { title: '修复支付偶发失败的问题' }],
}
