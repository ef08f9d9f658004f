import type { BankResponse, Holder, PhotoCopies } from '@/pages/distributor/account/api'
import type { PayoutAccount } from '@/pages/distributor/payout'
import { distributorOf, idPhoto, members } from './distribution/members'
import { refuse, vendor } from './server'
import { isVerified } from './verification'

/** The accounts to which the vendor pays its distributors. They are stored in `Member.account`. */

/** The banks by their codes. As in most responses, the last one has no code. */
const banks: Record<string, string> = {
  JCRCB: '霁川农村商业银行',
  ICBC: '中国工商银行',
  ABC: '中国农业银行',
  BOC: '中国银行',
  CCB: '中国建设银行',
  COMM: '交通银行',
  PSBC: '中国邮政储蓄银行',
  CMB: '招商银行',
  CITIC: '中信银行',
  CEB: '中国光大银行',
  HXBANK: '华夏银行',
  CMBC: '中国民生银行',
  SPDB: '浦发银行',
  CIB: '兴业银行',
  SPABANK: '平安银行',
  GYCB: '贵阳银行',
  GZRCU: '贵州省农村信用社',
  MINTAIBANK: '浙江民泰商业银行',
  '': '霁川村镇银行（筹）',
}

const isCopy = (text: string) => /^[\w+/]+=*$/.test(text)
const checkCopies = (copies: Partial<PhotoCopies>) =>
  [copies.idCardFrontBase64, copies.idCardBackBase64].every((copy) => !copy || isCopy(copy)) ||
  refuse('照片格式有误，请重新上传')

type Sent = PayoutAccount & PhotoCopies & { distributorId: string; idCode: string }

/** Refuses an account if its phone number isn't verified, or its holder isn't the person on the identity card. */
function check({ name, mobile, idCode, recvCustName, recvCardNo, bankCode, idCardFront, idCardBack, ...sent }: Sent) {
  const known = distributorOf(sent).account
  if (mobile !== known?.mobile && !isVerified(mobile)) refuse('手机号未验证，请重新获取验证码')
  if (idCode !== '01') refuse('暂不支持该证件类型')
  if (!idCardFront || !idCardBack) refuse('请上传身份证正反面照片')
  checkCopies(sent)
  if (recvCustName !== name) refuse('收款人户名与身份证姓名不一致，请核对后重新提交')
  if (!bankCode || !(bankCode in banks)) refuse('暂不支持该银行')
  if (!/^\d{12,19}$/.test(recvCardNo)) refuse('银行卡号有误')
}

export default [
  vendor.post<PayoutAccount, { distributorId: string; accountType: string }>(
    '/api/distribution/findMxDistributorAccount.json',
    ({ params }) =>
      (params.accountType === 'YB' && distributorOf(params).account) || refuse('您还没有实名认证，请先完善收款信息'),
  ),

  vendor.get<BankResponse, { name?: string }>('/api/distribution/mxpaycenterDicList.json', ({ params }) => ({
    result: 0,
    retVal: Object.entries(banks)
      .map(([code, val]) => ({ code, val }))
      .filter(({ val }) => val.includes(params.name ?? '')),
  })),

  vendor.post<null, Sent>('/api/distribution/distributorAccount.json', ({ params, visitor }) => {
    if (distributorOf(params).visitorId !== visitor.id) refuse('分销员不存在')
    check(params)
    const { name, mobile, idNo, recvCustName, recvMobile, recvBankName, recvCardNo } = params
    const { bankCode, idCardFront, idCardBack } = params
    distributorOf(params).account = {
      name,
      mobile,
      idNo,
      recvCustName,
      recvMobile,
      recvBankName,
      recvCardNo,
      bankCode,
      idCardFront,
      idCardBack,
    }
    return null
  }),

  vendor.get<Holder, { mobile?: string }>('/api/companyV2Controller/findFreelanceManSign.json', ({ params }) => {
    const { name, mobile, idNo } =
      members.value.find(({ account }) => account && account.mobile === params.mobile)?.account ??
      refuse('未找到您的签约信息')
    return { name, mobile, idNo }
  }),

  vendor.post<{ response: string }, { name?: string; recvMobile?: string; idNo?: string } & PhotoCopies>(
    '/api/distribution/distributorAccountMakeUp.json',
    ({ params }) => {
      const { name, recvMobile, idNo } = params
      const account = members.value.find(({ account: one }) => one?.idNo === idNo && one?.name === name)?.account
      const say = (code: string, message = '') => ({ response: JSON.stringify({ code, message }) })
      if (!account || account.mobile !== recvMobile) return say('4004', '未找到您的实名信息，请先完成实名认证')
      if (!isCopy(params.idCardFrontBase64) || !isCopy(params.idCardBackBase64)) return say('4001', '照片格式有误')
      Object.assign(account, { idCardFront: idPhoto, idCardBack: idPhoto })
      return say('0000')
    },
  ),
]
