/** Each begins at so much experience, and ends where the next begins. */
export const circleLevels = (
  [
    ['初入门径', 0],
    ['略窥门庭', 100],
    ['登堂入室', 250],
    ['渐有所成', 500],
    ['融会贯通', 900],
    ['博学多识', 1500],
    ['出类拔萃', 2300],
    ['学富五车', 3300],
    ['通儒达士', 4500],
    ['一代宗师', 6000],
  ] as const
).map(([name, minXp], place, all) => ({ level: place + 1, name, minXp, maxXp: all.at(place + 1)?.[1] }))
