/** The lunar calendar for pages that are on the screen before it is needed. */
export const loadLunar = () => import('./lunar')
