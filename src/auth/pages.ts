import type { PageTable } from '@/core/pageRegistry'

export const authPages: PageTable = {
  'pkg-auth/login/index': () => import('./pages/login/LoginPage.vue'),
  'pkg-auth/register/index': () => import('./pages/register/RegisterPage.vue'),
  'pkg-auth/forgot-password/index': () => import('./pages/forgot-password/ForgotPasswordPage.vue'),
  'pkg-auth/welcome/index': () => import('./pages/welcome/WelcomePage.vue'),
  'pkg-auth/interests-guide/index': () => import('./pages/interests-guide/InterestsGuidePage.vue'),
}
