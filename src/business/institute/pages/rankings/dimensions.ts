export const instituteRankingDimensions = [
  {
    key: 'tasks',
    label: '年度任务',
    short: '任务',
    weight: '40%',
    description: '年度分享任务完成数（全员归一化）',
  },
  {
    key: 'events',
    label: '授课场次',
    short: '授课',
    weight: '30%',
    description: '当年研究院授课/沙龙/直播场次',
  },
  { key: 'stations', label: '驿站覆盖', short: '驿站', weight: '20%', description: '签约入驻的在岗驿站数' },
  {
    key: 'seniority',
    label: '资历年限',
    short: '资历',
    weight: '10%',
    description: '入会年限（满 5 年封顶）',
  },
] as const
