/** What a kind of question is read from (用神). */
export interface Topic {
  words: RegExp
  /** A door, star or spirit, and what it stands for. The first is the matter itself. */
  signs: [sign: string, role: string][]
  /** What to do when the board is for it, and when it is not. */
  advance: string
  hold: string
}

/** The first that fits is taken, so the narrow ones stand first. */
export const topics: Topic[] = [
  {
    words: /病|健康|身体|手术|康复|就医/,
    signs: [
      ['天心', '医药'],
      ['天芮', '病症'],
    ],
    advance: '按医嘱诊治调养，不要因为稍有起色就停下。',
    hold: '尽早就医查清，诊治一以医生的意见为准，不可凭盘面延误。',
  },
  {
    words: /官司|诉讼|起诉|仲裁|纠纷/,
    signs: [
      ['开门', '裁断之人'],
      ['惊门', '词讼'],
      ['六合', '证据'],
    ],
    advance: '把证据按先后理齐，请律师看过，再据理陈述。',
    hold: '先探一探和解的余地，凡有往来都留下书面凭据。',
  },
  {
    words: /考|学业|论文|录取|留学|升学/,
    signs: [
      ['景门', '试卷文章'],
      ['天辅', '师长与考场'],
    ],
    advance: '照已定的次序温习，把力气用在最有把握的科目上。',
    hold: '请师长指出短处，逐项补足，并另备一条退路。',
  },
  {
    words: /婚|恋|感情|复合|对象|相亲|姻缘/,
    signs: [
      ['六合', '婚约情分'],
      ['休门', '家室'],
    ],
    advance: '心意当面说清，可请双方都信得过的人从中促成。',
    hold: '先听对方把话说完，分歧未解之前不急着定名分。',
  },
  {
    words: /房|宅|迁|搬|装修|选址|租/,
    signs: [
      ['生门', '房宅'],
      ['死门', '地基'],
    ],
    advance: '实地再看一回，产权与契约核对无误便可定下。',
    hold: '先把旧约理清，再立新契；定金不要付得太早。',
  },
  {
    words: /工作|事业|职|聘|面试|跳槽|升|创业|开业|项目/,
    signs: [
      ['开门', '事业职位'],
      ['值符', '主事之人'],
    ],
    advance: '备好拿得出的成绩，主动去见能作主的人。',
    hold: '守住手上的位置，新的去处未见文书之前不作数。',
  },
  {
    words: /合作|合伙|签约|合同|谈判/,
    signs: [
      ['六合', '合约'],
      ['生门', '利益'],
    ],
    advance: '趁两边都有意，把分工与分账写进文书。',
    hold: '先从一件小事试起，退出的办法要事先讲明。',
  },
  {
    words: /财|钱|投资|生意|买|卖|股|债|款|利润/,
    signs: [
      ['生门', '利润'],
      ['六合', '交易'],
    ],
    advance: '量力而行，先算清亏得起多少，再谈赚多少。',
    hold: '收紧支出，先收回应收的账，不借钱加码。',
  },
  {
    words: /出行|出差|旅|出国|远行|航班/,
    signs: [
      ['景门', '道路'],
      ['伤门', '车船'],
    ],
    advance: '行程可以照旧，证件车票提前一日点清。',
    hold: '行程留出余地，能改期则改期，途中不赶夜路。',
  },
  {
    words: /丢|失物|遗失|寻|找/,
    signs: [
      ['杜门', '藏匿之处'],
      ['景门', '消息'],
    ],
    advance: '沿最后经过的路线细找，并向经手的人打听。',
    hold: '该挂失、报案的先办，再托人留意消息。',
  },
]

/** A question that names no known matter is read from the stem of the hour alone. */
export const anyTopic: Omit<Topic, 'words'> = {
  signs: [],
  advance: '事情可以着手，先办最要紧的一件，边做边看。',
  hold: '把未明之处问清楚再动，眼下以准备为主。',
}
