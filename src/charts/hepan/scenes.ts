export const hepanScenes = [
  {
    key: 'marriage',
    label: '婚恋合婚',
    roleA: '男方',
    roleB: '女方',
    desc: '婚姻缘分 · 性情相处 · 子嗣家运',
  },
  {
    key: 'business',
    label: '事业合伙',
    roleA: '甲方',
    roleB: '乙方',
    desc: '合作互补 · 财运共振 · 决策分工',
  },
  {
    key: 'parent',
    label: '亲子关系',
    roleA: '家长',
    roleB: '子女',
    desc: '教养方式 · 性格理解 · 助运扶持',
  },
  {
    key: 'friend',
    label: '朋友知交',
    roleA: '本人',
    roleB: '对方',
    desc: '情谊深浅 · 相处之道 · 贵人互助',
  },
] as const

export type HepanSceneKey = (typeof hepanScenes)[number]['key']

export type HepanScene = (typeof hepanScenes)[number]

export const findScene = (key: string) => hepanScenes.find((scene) => scene.key === key)
