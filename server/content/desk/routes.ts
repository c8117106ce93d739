import { success } from '@server/base/answers'
import { joinRoutes } from '@server/base/joinRoutes'
import { routes as advisor } from './advisor'

export const routes = joinRoutes(advisor)

routes.get('/wannianli/today', async (c) => {
  const { Lunar } = await import('lunar-typescript')
  const day = Lunar.fromDate(new Date())
  return c.json(
    success({
      lunarDate: `${day.getYearInGanZhi()}年${day.getMonthInChinese()}月${day.getDayInChinese()}`,
      riGanZhi: day.getDayInGanZhi(),
      yi: day.getDayYi(),
      ji: day.getDayJi(),
    }),
  )
})
