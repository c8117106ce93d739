const pageOf = (name: string) => `/pkg-operator/${name}/index`

export const operatorPages = {
  dashboard: pageOf('dashboard'),
  team: pageOf('team'),
  quota: pageOf('quota'),
  invite: pageOf('invite'),
  dormant: pageOf('dormant'),
  analysis: pageOf('analysis'),
  settings: pageOf('settings'),
  agreement: pageOf('agreement-operator'),
}
