export interface AppleIdentity {
  identityToken?: string
  authorizationCode?: string
  /** Told only at the very first sign-in. */
  fullName?: { familyName?: string; givenName?: string }
}

export interface CarrierAuthorization {
  openid?: string
  access_token?: string
}

/** What a native shell offers. A provider that fails, or that the person cancels, rejects with a text to show. */
export interface SignInProviders {
  wechat?: {
    /** An authorisation for this app only; nobody is signed in by it. */
    requestCode(): Promise<string>
  }
  qq?: { requestAccessToken(): Promise<string> }
  /** Rejects with code 1001 when the person cancels. */
  apple?: { signIn(): Promise<AppleIdentity> }
  /** Knows the phone number by the SIM card. Its view stays open until it is closed. */
  carrier?: {
    authorize(options: { privacyCheckboxSize: number }): Promise<CarrierAuthorization>
    close(): void
  }
  /** Functions of ours that run in a cloud. */
  cloud?: { init?(space: CloudSpace): CloudFunctions }
}

export interface CloudSpace {
  provider: string
  spaceId: string
}

export interface CloudFunctions {
  callFunction?(call: { name: string; data: Record<string, unknown> }): Promise<{ result?: unknown }>
}

let installed: SignInProviders = {}

/** For a native shell, a development setting and tests. A browser has none. */
export function setSignInProviders(providers: SignInProviders): void {
  installed = providers
}

export const getSignInProviders = (): SignInProviders => installed
