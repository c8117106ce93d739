import { readFileSync } from 'node:fs'
import { home, openNext, openPhone, tellLongestTask } from './stage.mjs'

const registry = readFileSync('src/charts/history/chartToolRegistry.ts', 'utf8')
const storageKeys = [...registry.matchAll(/storageKey: '(.+)'/g)].map(([, key]) => key)

const page = await openPhone()
await page.goto(`${home}paipan`)
await page.getByLabel('查看排盘历史记录').waitFor()
await page.evaluate((keys) => {
  const names = ['林清和', '顾望舒', '苏子由', '沈砚秋', '周晚晴']
  for (const [tool, key] of keys.entries()) {
    const records = Array.from({ length: /meihua|xiaochengtu/.test(key) ? 100 : 50 }, (_, index) => {
      const name = names[(tool + index) % names.length]
      const params = {
        name,
        matter: `${name}问迁居`,
        gender: '男',
        year: 1950 + index,
        month: 3,
        day: 7,
        hour: 8,
      }
      return { id: `${tool}-${index}`, ts: Date.now() - (index * keys.length + tool) * 3_600_000, params }
    })
    localStorage.setItem(key, JSON.stringify(records))
  }
}, storageKeys)
await page.waitForTimeout(3500) // the font and the dialogs come meanwhile

await tellLongestTask(page, `hub: opening ${storageKeys.length} full histories`, 50, () =>
  openNext(page, 'pkg-paipan/history/index'),
)
await tellLongestTask(page, 'hub: a search in them', 50, () =>
  page.getByPlaceholder('搜姓名 / 问事').pressSequentially('林清和'),
)
await page.context().close()
