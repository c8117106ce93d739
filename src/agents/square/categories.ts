export const allCategories = '全部'

/** For AppTabs: "全部", then each category where it first occurs. */
export const listCategoryTabs = (entries: readonly { category: string }[]) =>
  [...new Set([allCategories, ...entries.map(({ category }) => category)])].map((key) => ({
    key,
    label: key,
  }))

export const narrowTo = <Entry extends { category: string }>(
  chosen: string,
  entries: readonly Entry[],
): Entry[] => entries.filter(({ category }) => chosen === allCategories || category === chosen)
