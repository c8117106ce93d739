import type { SignInProviders } from './signInProviders'

const phone = '13900000000'

/** Agree to everything, always for the same new person. The stand-in server believes them. */
export const fakeSignInProviders: Required<SignInProviders> = {
  wechat: { requestCode: async () => 'fake-wechat-person' },
  qq: { requestAccessToken: async () => 'fake-qq-person-1' },
  apple: {
    signIn: async () => ({
      identityToken: 'fake-apple-person',
      authorizationCode: 'fake-apple-person',
      fullName: { familyName: '苏', givenName: '子瞻' },
    }),
  },
  carrier: { authorize: async () => ({ openid: 'fake-phone', access_token: phone }), close: () => {} },
  cloud: {
    init: () => ({
      async callFunction({ data }) {
        const origin = import.meta.env.VITE_API_ORIGIN ?? ''
        const response = await fetch(`${origin}/api/v1/auth/login/carrier`, {
          method: 'POST',
          headers: { 'Content-Type': 'application/json' },
          body: JSON.stringify(data),
        })
        const { code, message, data: signedIn } = await response.json()
        return { result: { code: code === 200 ? 0 : code, message, data: signedIn } }
      },
    }),
  },
}
