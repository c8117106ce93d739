import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-auth/login/index': page(() => import('./pages/login/LoginPage.vue')),
  'pkg-auth/register/index': page(() => import('./pages/register/RegisterPage.vue')),
  'pkg-auth/forgot-password/index': page(() => import('./pages/forgot-password/ForgotPasswordPage.vue')),
  'pkg-auth/welcome/index': page(() => import('./pages/welcome/WelcomePage.vue')),
  'pkg-auth/interests-guide/index': page(() => import('./pages/interests-guide/InterestsGuidePage.vue')),
}
