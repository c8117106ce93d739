export interface MerchantContentStats {
  totalProducts: number
  publishedProducts: number
  draftProducts: number
  publishedArticles: number
  totalViews: number
  totalLikes: number
}

/** Something to do next, and where it is done. */
export interface NextStep {
  title: string
  text: string
  link: string
}

const share = (part: number, whole: number) => (whole ? part / whole : 0)

export function readProducts({ totalProducts, publishedProducts, draftProducts }: MerchantContentStats) {
  const standing = draftProducts ? `${draftProducts} 件商品仍可补齐后上架` : '商品资产已全部进入可销售状态'
  return {
    listingRate: share(publishedProducts, totalProducts),
    headline: totalProducts ? standing : '先建立第一份可承接需求的商品资产',
    advice: draftProducts
      ? '优先完善主图、卖点、库存与售后承诺，避免内容种草后无法顺畅承接成交。'
      : '继续关注库存、履约和评价，让内容推荐后的购买体验保持稳定。',
    figures: [
      { label: '商品总数', value: totalProducts },
      { label: '正在销售', value: publishedProducts },
      { label: '待完善', value: draftProducts },
    ],
  }
}

export const readArticles = ({ publishedArticles, totalViews, totalLikes }: MerchantContentStats) => ({
  headline: publishedArticles ? '你的专业内容正在持续沉淀信任' : '还没有形成可复用的专业内容资产',
  advice: publishedArticles
    ? `已有 ${publishedArticles} 篇审核通过文章，可结合真实场景自然挂载相关商品。`
    : '从用户常见问题出发写第一篇文章，比直接陈列商品更容易建立理解与信任。',
  figures: [
    { label: '已发布文章', value: publishedArticles },
    { label: '篇均阅读', value: Math.round(share(totalViews, publishedArticles)) },
    { label: '点赞阅读比', value: totalViews ? `${((totalLikes / totalViews) * 100).toFixed(1)}%` : '0%' },
  ],
})

export function suggestContentSteps({ draftProducts, publishedArticles }: MerchantContentStats): NextStep[] {
  const drafts = {
    title: `完善 ${draftProducts} 件待上架商品`,
    text: '补齐主图、卖点、库存和服务承诺，让内容推荐有可靠承接。',
    link: '/merchant/products',
  }
  const writing = publishedArticles
    ? { title: '复盘文章阅读与互动', text: '围绕高阅读主题继续创作，并在适合的位置自然关联商品。' }
    : { title: '进入圈子发布第一篇专业文章', text: '围绕真实问题输出有首图、有观点、有解决路径的内容。' }
  return [
    ...(draftProducts ? [drafts] : []),
    { ...writing, link: '/pages/circles/index' },
    {
      title: '查看经营分析',
      text: '把内容资产与订单、履约、口碑放在同一张经营图里判断。',
      link: '/merchant/analytics',
    },
  ]
}

export function adviseOnAssets({
  publishedProducts,
  draftProducts,
  publishedArticles,
}: MerchantContentStats): string {
  if (!publishedProducts) return '先完善并上架核心商品，再用文章、短视频或直播解释真实使用场景。'
  if (draftProducts > publishedProducts) return '草稿多于在售商品，建议优先补齐素材与卖点后分批上架。'
  if (publishedArticles) return '内容与商品已经形成基础组合，下一步关注高浏览、低成交内容的承接路径。'
  return '商品已经就绪，可以补充专业文章，让用户先理解价值再自然转化。'
}
