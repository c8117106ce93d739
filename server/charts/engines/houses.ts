import {
  getLifeTrigram,
  getWanderingStars,
  houseTrigramOrder,
  lifeTrigramYear,
  type Trigram,
} from '@/charts/bazhai/eightMansions'
import { isRealMoment } from '@/charts/calendar/wallClock'
import { oppositeMountain, twentyFourMountains } from '@/charts/xuankong/flyingStars'
import { computeHouseChart } from '@/charts/xuankong/houseChart'
import { badParameter, type Parameters, readChoice, readFlag, readWholeNumber } from './parameters'

// The pages of these tools draw their charts themselves. For a report they ask whether the server sees the same one.

export function castHouseStars(body: Parameters) {
  const sitting = twentyFourMountains.indexOf(readChoice(body, 'shan', twentyFourMountains))
  if (body.xiang !== twentyFourMountains[oppositeMountain(sitting)])
    throw badParameter('xiang 应与 shan 相对')
  readWholeNumber(body, 'year', 1864, 2100)
  const period = readWholeNumber(body, 'period', 1, 9)
  const { yunPan, shanPan, xiangPan, geju } = computeHouseChart(period, sitting, readFlag(body, 'tiGua'))
  return {
    basicInfo: { yuanYun: period, geJu: geju },
    gongs: [1, 2, 3, 4, 5, 6, 7, 8, 9].map((palace) => ({
      palace,
      yunStar: yunPan[palace],
      shanStar: shanPan[palace],
      xiangStar: xiangPan[palace],
    })),
  }
}

export function castEightMansions(body: Parameters) {
  const house = readChoice(body, 'zuoShan', houseTrigramOrder)
  const gender = readChoice(body, 'gender', ['男', '女']) === '男' ? 'male' : 'female'
  const year = readWholeNumber(body, 'birthYear', 1900, 2100)
  const month = readWholeNumber(body, 'birthMonth', 1, 12)
  const day = readWholeNumber(body, 'birthDay', 1, 31)
  if (!isRealMoment({ year, month, day, hour: 12, minute: 0 })) throw badParameter('日期不存在')
  const life = getLifeTrigram(lifeTrigramYear(year, month, day), gender)
  return {
    zhaiGua: { guaName: house },
    mingGua: { guaName: life },
    baFang: listStars(house),
    mingBaFang: listStars(life),
  }
}

const listStars = (trigram: Trigram) =>
  Object.entries(getWanderingStars(trigram)).map(([direction, star]) => ({ direction, star }))
