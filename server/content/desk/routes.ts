import { success } from '@server/base/answers'
import { beijingNow } from '@server/base/beijingTime'
import { joinRoutes } from '@server/base/joinRoutes'
import { routes as advisor } from './advisor'

export const routes = joinRoutes(advisor)

routes.get('/wannianli/today', async (c) => {
  const { Solar } = await import('lunar-typescript')
  const { year, month, day: date } = beijingNow()
  const day = Solar.fromYmd(year, month, date).getLunar()
  return c.json(
    success({
      lunarDate: `${day.getYearInGanZhi()}年${day.getMonthInChinese()}月${day.getDayInChinese()}`,
      riGanZhi: day.getDayInGanZhi(),
      yi: day.getDayYi(),
      ji: day.getDayJi(),
    }),
  )
})
