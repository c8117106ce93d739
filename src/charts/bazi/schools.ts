/** A master of one school of reading charts. */
export interface SchoolPersona {
  school: string
  master: string
  schoolName: string
  motto: string
}

export const schoolPersonas: SchoolPersona[] = [
  {
    school: 'ziping',
    master: '怀瑾先生',
    schoolName: '子平格局派',
    motto: '以月令定格局，观成败救应——传统命学正宗理路',
  },
  {
    school: 'mangpai',
    master: '听松师父',
    schoolName: '盲派',
    motto: '象法做功，直断应期——江湖盲师口传心法',
  },
  {
    school: 'xinpai',
    master: '知微老师',
    schoolName: '新派应用',
    motto: '十神心理与现实决策——说人话的现代命理',
  },
]
