import type { QimenBoard } from './qimenBoard'
import type { YinpanBoard } from './yinpanBoard'

/** Whether the server has saved, palace by palace, the board that is shown: the report is written on the saved one. */
export function isSameBoard(
  saved: QimenBoard | undefined,
  { palaces, ju, zhifu, zhishi }: YinpanBoard,
): boolean {
  if (saved?.gongs?.length !== 9) return false
  const arePalacesSame = saved.gongs.every(({ index, diPan, tianPan, star, men }) => {
    const shown = palaces[index]
    return (
      shown &&
      shown.diGan === diPan &&
      shown.tianGan + (shown.tianGan2 ?? '') === tianPan &&
      shown.star + (shown.star2 ?? '') === star &&
      shown.men === men
    )
  })
  return (
    arePalacesSame &&
    saved.juNumber === ju.num &&
    saved.dunType === (ju.isYang ? 'yang' : 'yin') &&
    saved.zhiFu === zhifu.star &&
    saved.zhiShiMen === zhishi.men
  )
}
