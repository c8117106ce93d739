export interface QualificationFile {
  type: string
  title: string
  url: string
}

/** What an applicant says of their business. */
export interface ApplicationFacts {
  /** ENTERPRISE or INDIVIDUAL. */
  merchantType: string
  shopName: string
  shopIntro?: string
  unifiedSocialCreditCode: string
  legalRepresentative: string
  registeredAddress: string
  businessLicense: string
  licenseValidUntil?: string
  licenseLongTerm: boolean
  idCardFront?: string
  idCardBack?: string
  qualificationFiles: QualificationFile[]
  contactName?: string
  categoryIds: string[]
}

export interface MerchantApplication extends Partial<ApplicationFacts> {
  /** A `MerchantStatus`, or DRAFT while it is saved and not handed in. */
  status?: string
  rejectReason?: string
  remark?: string
  privacyConsentAt?: string
  complianceDeclarationAt?: string
  createdAt?: string
  reviewedAt?: string
  openedAt?: string
}

/** The server never tells the phone or the identity number back; left out of a revision, they stay. */
export interface ApplicationBody extends ApplicationFacts {
  contactPhone?: string
  idCardNumber?: string
  privacyConsent: boolean
  complianceDeclaration: boolean
}

export interface MerchantAgreement {
  title?: string
  /** A paragraph to a line. */
  content?: string
  version: string | number
}

export interface MerchantDepositInfo {
  /** Yuan. */
  depositAmount?: number
  waived: boolean
  depositPaid: boolean
}

export const isDepositSettled = (deposit?: MerchantDepositInfo | null): boolean =>
  Boolean(deposit?.waived || deposit?.depositPaid)

export const isCreditCode = (text: string): boolean => /^[\dA-Z]{18}$/.test(text.trim().toUpperCase())

export const isIdentityNumber = (text: string): boolean =>
  /^[1-9]\d{5}(18|19|20)\d\d(0[1-9]|1[0-2])(0[1-9]|[12]\d|3[01])\d{3}[\dX]$/i.test(text.trim())

export const mostCategories = 5
