/** All in which the two oracles differ. */
export interface OracleKind {
  title: string
  subtitle: string
  /** Six coins are the six lines; any other number is only shown, and the lines are drawn beside them. */
  coinCount: number
  /** Milliseconds from one face to the next while the coins spin. */
  tick: number
  idlePrompt: string
  footnote: string
}

export const oracleKinds = {
  jinqianke: {
    title: '金钱课',
    subtitle: '文王六十四卦 · 金钱起卦',
    coinCount: 6,
    tick: 120,
    idlePrompt: '请集中精力默想所问之事，点击「开始摇卦」。',
    footnote:
      '金钱课以六枚铜钱起六十四卦，相传出自周文王，故又称文王六十四卦。签辞采自古籍。所得只是一种启示，可作其他工具之外的辅助参考。',
  },
  kongming: {
    title: '孔明神卦',
    subtitle: '所想之事 · 皆可提示',
    coinCount: 5,
    tick: 110,
    idlePrompt: '请集中精力默想所想之事，点击「开始摇卦」。',
    footnote:
      '《孔明神卦》相传为诸葛孔明所作，心中所想之事，皆可得其提示。签辞采自古籍，只是一种启示，或作其他工具之外的辅助参考，不可依赖、迷信，内容仅供参考。',
  },
} satisfies Record<string, OracleKind>
