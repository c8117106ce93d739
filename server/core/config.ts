import { success } from '@server/base/answers'
import { keep } from '@server/base/records'
import { Hono } from 'hono'

/** What the app may offer. Tests change it to close something. */
export const clientConfig = keep(() => ({
  schemaVersion: 1,
  revision: 'winter-1',
  generatedAt: new Date().toISOString(),
  cacheTtlSeconds: 300,
  environment: 'development',
  scope: { applicationId: 'vexo', channelId: 'official' },
  features: {
    client_live_module: true,
    client_wechat_app_login: true,
    live_start: true,
    member_purchase: true,
    merchant_onboarding: true,
    shop_checkout: true,
  } as Record<string, boolean>,
  operations: Object.fromEntries(
    [
      'client_agent_purchase',
      'client_circle_join',
      'client_competition_register',
      'client_course_purchase',
      'client_institute_join',
      'client_member_purchase',
      'client_offline_enroll',
      'client_voice_purchase',
      'live_start',
      'shop_checkout',
    ].map((operation) => [operation, 'OPEN']),
  ),
  maintenance: { enabled: false },
  ui: { presentation: { schemaVersion: 1 } as Record<string, unknown> },
}))

export const brandConfig = keep(
  (): Record<string, unknown> => ({
    siteName: '墨灯国学',
    slogan: '探寻东方智慧',
    servicePhone: '400-820-1688',
    serviceEmail: 'service@modeng.example',
    serviceWechat: 'modeng-service',
    companyName: '墨灯（杭州）文化科技有限公司',
  }),
)

export const routes = new Hono()

routes.get('/config/client', (c) => c.json(success(clientConfig.records)))

routes.get('/system/public/brand-config', (c) =>
  c.json(success({ h5Url: `${new URL(c.req.url).origin}/h5`, ...brandConfig.records })),
)
