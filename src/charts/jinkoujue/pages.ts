import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-paipan/jinkoujue/index': page(() => import('./pages/JinkoujueInputPage.vue')),
  'pkg-paipan/jinkoujue/result': page(() => import('./pages/JinkoujueResultPage.vue'), {
    query:
      'payload={"topic":"远客何日可到","year":2026,"month":12,"day":26,"hour":10,"minute":6,"dm":"manual","dz":"子","jm":"zhong"}',
  }),
}
