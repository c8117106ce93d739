import { type PageTable, page } from '@/core/navigation/pageTable'

const forAll = { visitor: 'guest' }

export const pages: PageTable = {
  'pkg-settings/user-agreement/index': page(() => import('./pages/UserAgreementPage.vue'), forAll),
  'pkg-settings/privacy-policy/index': page(() => import('./pages/PrivacyPolicyPage.vue'), forAll),
  'pkg-settings/child-privacy/index': page(() => import('./pages/ChildPrivacyPage.vue'), forAll),
  'pkg-report/community-rules/index': page(() => import('./pages/CommunityRulesPage.vue'), forAll),
}
