import {
  type ApplicationBody,
  isCreditCode,
  isIdentityNumber,
  type MerchantApplication,
} from '@/business/merchant/joining/application'
import { isMobileNumber } from '@/business/merchant/office/mobileNumber'
import { toDatePart, toList } from '@/core/server/sent'

/** Without an application, the empty form. */
export const toApplicationForm = (saved: MerchantApplication = {}) => ({
  merchantType: saved.merchantType || 'ENTERPRISE',
  shopName: saved.shopName ?? '',
  unifiedSocialCreditCode: saved.unifiedSocialCreditCode ?? '',
  legalRepresentative: saved.legalRepresentative ?? '',
  registeredAddress: saved.registeredAddress ?? '',
  idNumber: '',
  businessLicense: saved.businessLicense ?? '',
  licenseValidUntil: toDatePart(saved.licenseValidUntil),
  licenseLongTerm: Boolean(saved.licenseLongTerm),
  idCardFront: saved.idCardFront ?? '',
  idCardBack: saved.idCardBack ?? '',
  industryPermit: saved.qualificationFiles?.[0]?.url ?? '',
  contactName: saved.contactName ?? '',
  contactPhone: '',
  categories: toList(saved.categoryIds),
  shopIntro: saved.shopIntro ?? '',
  privacyConsent: Boolean(saved.privacyConsentAt),
  complianceDeclaration: Boolean(saved.complianceDeclarationAt),
})
export type ApplicationForm = ReturnType<typeof toApplicationForm>

function checkName(text: string, lacking: string, short: string) {
  if (!text.trim()) return lacking
  return text.trim().length < 2 ? short : undefined
}

/** What is wrong with each field. A revision may leave out what the server keeps to itself. */
export function checkApplicationFields(form: ApplicationForm, isRevision: boolean) {
  function checkKept(text: string, isRight: (text: string) => boolean, lacking: string, wrong: string) {
    if (!text.trim()) return isRevision ? undefined : lacking
    return isRight(text) ? undefined : wrong
  }
  const need = (isThere: unknown, lacking: string) => (isThere ? undefined : lacking)
  return {
    shopName: checkName(form.shopName, '请输入主体名称 / 店铺名', '名称至少2个字符'),
    contactName: checkKept(
      form.contactName,
      (name) => name.trim().length >= 2,
      '请输入联系人姓名',
      '姓名至少2个字符',
    ),
    contactPhone: checkKept(form.contactPhone, isMobileNumber, '请输入联系电话', '请输入正确的手机号'),
    idNumber: checkKept(form.idNumber, isIdentityNumber, '请输入身份证号码', '请输入正确的身份证号码'),
    businessLicense: need(form.businessLicense, '请上传清晰、完整的营业执照'),
    unifiedSocialCreditCode: need(isCreditCode(form.unifiedSocialCreditCode), '请输入 18 位统一社会信用代码'),
    categories: need(form.categories.length, '请至少选择一个经营类目'),
    legalRepresentative: need(form.legalRepresentative.trim(), '请填写法定代表人或经营者'),
    registeredAddress: need(form.registeredAddress.trim(), '请填写注册地址'),
    licenseValidUntil: need(
      form.licenseLongTerm || /^\d{4}-\d\d-\d\d$/.test(form.licenseValidUntil),
      '请按 YYYY-MM-DD 填写，或勾选长期有效',
    ),
    idCards: need(form.idCardFront && form.idCardBack, '请上传身份证的两面'),
    consents: need(form.privacyConsent && form.complianceDeclaration, '请勾选以上两项'),
  }
}
export type CheckedField = keyof ReturnType<typeof checkApplicationFields>

export const toApplicationBody = (form: ApplicationForm): ApplicationBody => ({
  shopName: form.shopName.trim(),
  shopIntro: form.shopIntro.trim() || undefined,
  contactName: form.contactName.trim() || undefined,
  contactPhone: form.contactPhone.trim() || undefined,
  idCardNumber: form.idNumber.trim() || undefined,
  categoryIds: form.categories,
  businessLicense: form.businessLicense,
  idCardFront: form.idCardFront || undefined,
  idCardBack: form.idCardBack || undefined,
  merchantType: form.merchantType,
  unifiedSocialCreditCode: form.unifiedSocialCreditCode.trim().toUpperCase(),
  legalRepresentative: form.legalRepresentative.trim(),
  registeredAddress: form.registeredAddress.trim(),
  licenseValidUntil: form.licenseLongTerm ? undefined : form.licenseValidUntil,
  licenseLongTerm: form.licenseLongTerm,
  qualificationFiles: form.industryPermit
    ? [{ type: 'INDUSTRY_PERMIT', title: '行业许可 / 品牌授权', url: form.industryPermit }]
    : [],
  privacyConsent: form.privacyConsent,
  complianceDeclaration: form.complianceDeclaration,
})
