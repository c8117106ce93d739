export interface MallQuickEntry {
  id: string
  label: string
  icon: string
  href: string
  badge?: number
  state?: string
}

export const mallQuickEntries: readonly MallQuickEntry[] = [
  { id: 'seckill', label: '限时秒杀', icon: 'zap', href: '/shop/flash-sale' },
  { id: 'group', label: '超值拼团', icon: 'users', href: '/shop/group-buy' },
  { id: 'orders', label: '我的订单', icon: 'file-text', href: '/orders' },
  { id: 'coupons', label: '优惠券', icon: 'ticket', href: '/shop/coupons' },
]

export const mallBanners = [
  {
    id: 1,
    title: '新人专享',
    subtitle: '精选好物推荐',
    from: '#d0405a',
    to: '#c41e3a',
    href: '/shop/coupons',
  },
  {
    id: 2,
    title: '国学典籍',
    subtitle: '周易典籍专区',
    from: '#d4b87d',
    to: '#c9a96e',
    href: '/mall/category?cat=books',
  },
  {
    id: 3,
    title: '开运饰品',
    subtitle: '匠心饰品精选',
    from: '#3b82f6',
    to: '#2563eb',
    href: '/mall/category?cat=jewelry',
  },
] as const

export const productSortOptions = [
  { id: 'default', name: '综合排序' },
  { id: 'sales', name: '销量优先' },
  { id: 'price_asc', name: '价格升序' },
  { id: 'price_desc', name: '价格降序' },
  { id: 'newest', name: '最新上架' },
] as const

export const reviewSortOptions = [
  { id: 'default', label: '默认排序' },
  { id: 'newest', label: '最新评价' },
  { id: 'withImages', label: '有图优先' },
] as const
