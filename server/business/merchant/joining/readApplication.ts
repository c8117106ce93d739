import { Refusal } from '@server/base/answers'
import { isBeijingDate, toBeijingDate } from '@server/base/beijingTime'
import { readText, readTexts, readWords } from '@server/base/readBody'
import {
  type ApplicationFacts,
  isCreditCode,
  isIdentityNumber,
  mostCategories,
} from '@/business/merchant/joining/application'
import { isMobileNumber } from '@/business/merchant/office/mobileNumber'
import { findCategory } from '@/business/merchant/products/categories'
import { type Application, applications } from './applications'

type Body = Record<string, unknown>

function need(isRight: unknown, refusal: string): void {
  if (!isRight) throw new Refusal(refusal)
}

function readValidity({ licenseLongTerm, licenseValidUntil }: Body) {
  if (licenseLongTerm === true) return { licenseLongTerm: true, licenseValidUntil: undefined }
  const day = readText(licenseValidUntil)
  need(isBeijingDate(day), '营业执照有效期不正确')
  need(day >= toBeijingDate(), '营业执照已过期')
  return { licenseLongTerm: false, licenseValidUntil: day }
}

/** A revision may leave out the contact and the identity number. */
export function readApplication(
  body: Body,
  former?: Application,
): ApplicationFacts & { contactPhone: string } {
  const unifiedSocialCreditCode = readText(body.unifiedSocialCreditCode).toUpperCase()
  const contactPhone = readText(body.contactPhone) || (former?.contactPhone ?? '')
  const idCardNumber = readText(body.idCardNumber)
  const categoryIds = readTexts(body.categoryIds)
  const [businessLicense, idCardFront, idCardBack] = [
    body.businessLicense,
    body.idCardFront,
    body.idCardBack,
  ].map(readText)
  need(isCreditCode(unifiedSocialCreditCode), '请输入 18 位统一社会信用代码')
  need(
    !applications.records.some(
      (other) => other !== former && other.unifiedSocialCreditCode === unifiedSocialCreditCode,
    ),
    '该统一社会信用代码已被其他商家使用',
  )
  need(isMobileNumber(contactPhone), '请输入正确的手机号')
  need(idCardNumber ? isIdentityNumber(idCardNumber) : former, '请输入正确的身份证号码')
  need(
    categoryIds.length && categoryIds.length <= mostCategories && categoryIds.every(findCategory),
    '请选择一至五个经营类目',
  )
  need(businessLicense && idCardFront && idCardBack, '请上传营业执照与身份证两面')
  need(body.privacyConsent === true && body.complianceDeclaration === true, '请同意隐私说明并作出合规承诺')
  const files: Body[] = Array.isArray(body.qualificationFiles) ? body.qualificationFiles.map(Object) : []
  return {
    ...readValidity(body),
    merchantType: body.merchantType === 'INDIVIDUAL' ? 'INDIVIDUAL' : 'ENTERPRISE',
    shopName: readWords(body.shopName, '店铺名称', 20),
    shopIntro: readText(body.shopIntro).slice(0, 200),
    legalRepresentative: readWords(body.legalRepresentative, '法定代表人或经营者', 50),
    registeredAddress: readWords(body.registeredAddress, '注册地址', 200),
    contactName: readWords(body.contactName ?? former?.contactName, '联系人姓名', 50),
    qualificationFiles: files.map(({ type, title, url }) => ({
      type: readText(type),
      title: readText(title),
      url: readText(url),
    })),
    unifiedSocialCreditCode,
    contactPhone,
    categoryIds,
    businessLicense,
    idCardFront,
    idCardBack,
  }
}
