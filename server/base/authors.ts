/** Authors, teachers, hosts and merchants of the catalogue: with their accounts, but nobody signs in as them. */
const person = (number: number, nickname: string, bio: string) => ({
  id: `0b6f3d52-8c1e-4a57-9d34-5e2a7c90b${number}`,
  phone: `13800000${number}`,
  nickname,
  bio,
})

export const luZhibai = person(121, '陆知白', '中医文献出身，讲节气与养藏。')
export const banshan = person(122, '半山', '晨起抄经，暮时种菜。')
export const qingnang = person(123, '青囊小筑', '罗盘、阳宅与山水，一次讲清一件事。')
export const guHuaizhi = person(124, '顾怀之', '古籍校勘二十年，信一字有一字的来历。')
export const zhouWanqing = person(125, '周晚晴', '教诗词，也教人慢慢读。')
export const chengBoheng = person(126, '程伯衡', '治易三十年，只讲读得懂的卦。')
export const suMing = person(127, '苏茗', '武夷山里做茶，兼说宋人点茶与焚香。')
export const heYiqin = person(128, '何以琴', '虞山琴人，斫琴亦授琴。')
export const wuLi = person(129, '吴砺', '日课《张迁碑》，第九个年头。')
export const tingsong = person(130, '听松茶舍', '岩茶、紫砂与炭炉，都是自己在用的。')
export const shugu = person(131, '蠹简书局', '影印善本与校点本，线装为主。')

export const authors = [
  luZhibai,
  banshan,
  qingnang,
  guHuaizhi,
  zhouWanqing,
  chengBoheng,
  suMing,
  heYiqin,
  wuLi,
  tingsong,
  shugu,
]
