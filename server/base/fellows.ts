const names = `江听雪 许南乔 方寸心 一苇 宋时雨 白露未晞 秦守一 青崖 柳望舒 小满 韩既明 不系舟 唐念慈 山有扶苏
魏长庚 拾穗 孟修竹 闲敲棋子 钟灵 谢清和 南窗 罗书衡 橘颂 曹静姝 三余 冯远帆 半亩方塘 沈星回 袁抱朴 晚来天欲雪
邓子衿 退思 彭松年 鹿鸣 萧若水 田耕读 煮字 董怀瑾 潘云起 观澜`

const women =
  '江听雪 许南乔 白露未晞 柳望舒 小满 唐念慈 山有扶苏 拾穗 钟灵 橘颂 曹静姝 沈星回 晚来天欲雪 邓子衿 鹿鸣 萧若水'.split(
    ' ',
  )

/** Readers among whom circles have their members and posts their answers. Nobody signs in as them. */
export const fellows = names.split(/\s/).map((nickname, index) => ({
  id: `0b6f3d52-8c1e-4a57-9d34-5e2a7c90b${201 + index}`,
  phone: `13800000${201 + index}`,
  nickname,
  gender: women.includes(nickname) ? 'female' : 'male',
}))
