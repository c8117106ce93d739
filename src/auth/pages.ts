import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-auth/login/index': page(() => import('./pages/login/LoginPage.vue'), { visitor: 'guest' }),
  'pkg-auth/register/index': page(() => import('./pages/register/RegisterPage.vue'), { visitor: 'guest' }),
  'pkg-auth/forgot-password/index': page(() => import('./pages/forgot-password/ForgotPasswordPage.vue'), {
    visitor: 'guest',
  }),
  'pkg-auth/welcome/index': page(() => import('./pages/welcome/WelcomePage.vue'), { visitor: '13800000004' }),
  'pkg-auth/interests-guide/index': page(() => import('./pages/interests-guide/InterestsGuidePage.vue'), {
    visitor: '13800000004',
  }),
  'pkg-common/splash/index': page(() => import('./pages/splash/SplashPage.vue'), {
    visitor: 'guest',
    leadsTo: 'pages/index/index',
  }),
}
