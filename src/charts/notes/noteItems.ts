export interface NoteItem {
  key: string
  label: string
  /** Shown until the person says otherwise. */
  shown: boolean
}

/** What the client tells of their life. */
export const clientItems: (NoteItem & { kind: 'text' | 'line' })[] = [
  { key: 'career', label: '职业', kind: 'text', shown: true },
  { key: 'education', label: '学历', kind: 'text', shown: true },
  { key: 'wealth', label: '财富', kind: 'text', shown: true },
  { key: 'marriage', label: '婚姻', kind: 'text', shown: true },
  { key: 'health', label: '健康状态', kind: 'line', shown: true },
  { key: 'relatives', label: '六亲状况', kind: 'line', shown: true },
  { key: 'personality', label: '性情描述', kind: 'line', shown: false },
]

/** What the practitioner makes of the chart. */
export const masterItems: (NoteItem & { group: string })[] = [
  { key: 'wangShuai', label: '旺衰', group: '旺衰', shown: true },
  { key: 'geJu1', label: '格局(一)', group: '格局', shown: true },
  { key: 'geJu2', label: '格局(二)', group: '格局', shown: false },
  { key: 'geJu3', label: '格局(三)', group: '格局', shown: false },
  { key: 'xi1', label: '喜(一)', group: '喜', shown: true },
  { key: 'xi2', label: '喜(二)', group: '喜', shown: false },
  { key: 'xi3', label: '喜(三)', group: '喜', shown: false },
  { key: 'ji1', label: '忌(一)', group: '忌', shown: true },
  { key: 'ji2', label: '忌(二)', group: '忌', shown: false },
  { key: 'ji3', label: '忌(三)', group: '忌', shown: false },
]

/** The steps in which the chart of a question is read. */
export const qimenNoteItems = [
  { key: 'qiuce', label: '求测事项' },
  { key: 'yongshen', label: '用神分析' },
  { key: 'geju', label: '格局分析' },
  { key: 'duanshi', label: '断事结论' },
  { key: 'yingqi', label: '应期预测' },
  { key: 'fankui', label: '反馈验证' },
]
