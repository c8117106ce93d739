import { path } from '@/core/server/path'
import { allCoursesTab, type CourseCategoryTab } from './course'

/** The first word that a topic's name holds decides. */
const courseTopicIcons = [
  ['风水', 'compass'],
  ['八字', 'scroll-text'],
  ['紫微', 'star'],
  ['易', 'compass'],
  ['中医', 'stethoscope'],
  ['养生', 'leaf'],
  ['书法', 'pen-tool'],
  ['绘画', 'pen-tool'],
  ['国学', 'landmark'],
]

export const shortenTopic = (name: string) => (name.length > 6 ? `${name.slice(0, 5)}…` : name)

export const listQuickEntries = (tabs: CourseCategoryTab[]) =>
  [
    { name: '全部课程', icon: 'layout-grid', href: '/courses/catalog' },
    { name: '热门排行', icon: 'flame', href: '/courses/catalog?sort=popular', color: 'var(--brand)' },
    ...tabs
      .filter(({ id }) => id !== allCoursesTab.id)
      .slice(0, 3)
      .map(({ id, name }) => ({
        name,
        icon: courseTopicIcons.find(([word]) => name.includes(word))?.[1] ?? 'graduation-cap',
        href: path`/courses/catalog?category=${id}`,
      })),
  ].map(({ name, ...entry }) => ({ ...entry, label: shortenTopic(name), spoken: `浏览课程：${name}` }))
