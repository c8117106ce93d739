export interface CharOrigin {
  char: string
  /** How the old sign is built. */
  form: string
  meaning: string
}

export interface TermCultureEntry {
  /** Of the poem in the term's `SolarTermInfo`. */
  poemAppreciation: string
  proverbs: string[]
  folkStory: string
  /** One for each character of the name. */
  charOrigins: CharOrigin[]
}

/** These mean the same in every name that has them. */
export const sharedCharOrigins = {
  立: {
    char: '立',
    form: '甲骨文像一个人张开双臂站着，脚下的一横是地面。',
    meaning: '本义为站立，引申为建立、开始；立春、立夏、立秋、立冬各是一季的开端。',
  },
  分: {
    char: '分',
    form: '甲骨文从「八」从「刀」，像用刀把一件东西剖成两半。',
    meaning: '本义为分开；春分、秋分这两天昼夜等长，又恰好把一季平分为二。',
  },
  至: {
    char: '至',
    form: '甲骨文像一支箭从远处飞来，箭头落到了地面上。',
    meaning: '本义为到达，引申为极；夏至、冬至说的是日影短到极点、长到极点，并非季节来到。',
  },
  暑: {
    char: '暑',
    form: '小篆上面是「日」，表示烈日当头，下面的「者」表声。',
    meaning: '本义为炎热，尤指带湿气的闷热；小暑、大暑、处暑记下了它的起、盛与止。',
  },
  寒: {
    char: '寒',
    form: '金文像一个人蜷在屋里，四周塞满了草，脚下还结着冰。',
    meaning: '本义为冷；寒露是它的先声，到小寒、大寒，才是深冬彻骨的冷。',
  },
} satisfies Record<string, CharOrigin>
