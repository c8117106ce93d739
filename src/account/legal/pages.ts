import { type PageTable, page } from '@/core/navigation/pageTable'

const forAll = { visitor: 'guest' }
const minorMode = page(() => import('./pages/MinorModePage.vue'), forAll)

export const pages: PageTable = {
  'pkg-settings/user-agreement/index': page(() => import('./pages/UserAgreementPage.vue'), forAll),
  'pkg-settings/privacy-policy/index': page(() => import('./pages/PrivacyPolicyPage.vue'), forAll),
  'pkg-settings/child-privacy/index': page(() => import('./pages/ChildPrivacyPage.vue'), forAll),
  'pkg-report/community-rules/index': page(() => import('./pages/CommunityRulesPage.vue'), forAll),
  'pkg-settings/third-party-sdk/index': page(() => import('./pages/SdkListPage.vue'), forAll),
  'pkg-settings/data-collection-list/index': page(() => import('./pages/CollectedDataPage.vue'), forAll),
  'pkg-mine/teen-mode/index': minorMode,
  'pkg-mine/teen-mode-intro/index': minorMode,
  'pkg-mine/about/index': page(() => import('./pages/AboutPage.vue'), forAll),
  'pkg-common/contents/detail': page(() => import('./pages/ContentPage.vue'), {
    ...forAll,
    query: 'id=9501',
  }),
  'pkg-common/content/index': page(() => import('./pages/BuiltInDocumentPage.vue'), {
    ...forAll,
    query: 'slug=platform-notice',
  }),
}
