export const disclaimerVariants = {
  fortune: {
    icon: 'sparkles',
    text: '以上内容由 AI 生成，仅供传统文化研习参考，不构成任何预测或建议。',
  },
  divination: {
    icon: 'info',
    text: '本工具仅供传统文化爱好者研究学习使用，占测结果不构成任何预测或建议。',
  },
  ai: { icon: 'sparkles', text: 'AI 生成内容仅供参考，请理性看待，重要决策请咨询专业人士。' },
  medical: {
    icon: 'heart-pulse',
    text: '本内容为健康科普，不替代专业医疗诊断与治疗，如有不适请及时就医。',
  },
  product: { icon: 'shield-alert', text: '保健食品不能替代药品，不具有疾病预防或治疗功能，请理性选购。' },
  entertainment: { icon: 'info', text: '直播内容仅供娱乐参考，请勿盲信，理性消费。' },
}

export type DisclaimerVariant = keyof typeof disclaimerVariants
