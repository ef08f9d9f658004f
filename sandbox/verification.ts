import { address, refuse, state, vendor, VendorResponse, web } from './server'

/** The vendor's picture captcha, and the text messages that it sends after a correct one. */
const captchas = state<Record<string, string>>('captchas', () => ({}))
const messages = state<{ verifyId: string; phone: string; code: string }[]>('messages', () => [])

const digits = (count: number) => Array.from({ length: count }, () => Math.floor(Math.random() * 10)).join('')

/** Sends a code by text message, and prints it in the terminal. Returns the id of the message. */
export function sendSms(phone: string): string {
  const message = { verifyId: crypto.randomUUID(), phone, code: digits(6) }
  messages.value.push(message)
  console.info(`[sandbox] 短信 ${phone}：验证码 ${message.code}`)
  return message.verifyId
}

/** Whether this is the last code that was sent to the phone. It stays valid until `checkSms` uses it up. */
export function isSmsCode(phone: string, code: string, verifyId?: string): boolean {
  const last = messages.value.findLast((message) => message.phone === phone)
  return last?.code === code && (verifyId === undefined || verifyId === last.verifyId)
}

/** Refuses unless this is the last code that was sent to the phone. Each code works once. */
export function checkSms(phone: string, code: string, verifyId?: string): void {
  if (!isSmsCode(phone, code, verifyId)) refuse('短信验证码错误')
  messages.value = messages.value.filter((message) => message.phone !== phone)
}

/** When a phone number was last checked by its code, in ms. */
const verified = state<Record<string, number>>('verifiedPhones', () => ({}))

/** Whether the phone number was verified by a code in the last ten minutes. */
export const isVerified = (phone: string): boolean => Date.now() - (verified.value[phone] ?? 0) < 600_000

interface Typed {
  sessionId: string
  identifyCode: string
  mobile: string
  ifSendSms: 'T' | 'F'
}

function verify({ sessionId, identifyCode, mobile, ifSendSms }: Typed) {
  const code = captchas.value[sessionId]
  delete captchas.value[sessionId]
  if (!code || code !== identifyCode) refuse('图形验证码错误')
  if (ifSendSms !== 'T') return new VendorResponse({ result: 1, retVal: '', msg: '' })
  const verifyId = sendSms(mobile)
  return new VendorResponse({ result: 1, retVal: verifyId, msg: `验证码 ${messages.value.at(-1)?.code}` })
}

function drawCaptcha(code: string) {
  const letters = [...code].map((digit, index) => {
    const turn = ((Number(digit) * 37 + index * 53) % 50) - 25
    return `<text transform="translate(${22 + index * 28} 36) rotate(${turn})">${digit}</text>`
  })
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 130 48" width="260" height="96">
    <rect width="130" height="48" fill="#eef5f3"/>
    <path d="M0 30Q35 4 70 26T130 14M0 12Q45 44 130 34" fill="none" stroke="#8fb9ad" stroke-width="1.5"/>
    <g fill="#21605a" font-family="Georgia,serif" font-size="32" font-weight="700" text-anchor="middle">${letters.join('')}</g>
  </svg>`
}

export default [
  // All phone numbers need the captcha.
  vendor.get('/api/member/checkMobileImgCode.json', () => new VendorResponse({ result: 0, retVal: null, msg: '' })),
  vendor.get<{ sessionId: string; path: string }, { sessionId: string }>(
    '/api/member/createIdentifyCode.json',
    ({ params: { sessionId } }) => {
      captchas.value[sessionId] = digits(4)
      return { sessionId, path: address(`vendor/static/captcha/${sessionId}.svg?${Date.now()}`) }
    },
  ),
  web.get<never, { file: string }>('vendor/static/captcha/:file', ({ params }) => {
    const code = captchas.value[params.file.replace('.svg', '')]
    if (!code) return new Response('Not Found', { status: 404 })
    return new Response(drawCaptcha(code), { headers: { 'Content-Type': 'image/svg+xml' } })
  }),
  vendor.get<string, Typed>('/api/member/verifyIdentifyCode.json', ({ params }) => verify(params)),
  vendor.post<string, Typed>('/api/member/verifyIdentifyCodeV2.json', ({ params }) => verify(params)),
  vendor.get<null, { mobile: string; verifyCode: string; verifyId: string }>(
    '/api/member/edmVerify.json',
    ({ params }) => {
      checkSms(params.mobile, params.verifyCode, params.verifyId)
      verified.value[params.mobile] = Date.now()
      return null
    },
  ),

  /** For tests: the last captcha, and the code in the last text message. */
  web.get<{ captcha?: string; sms?: string }>('sandbox/codes', () => ({
    captcha: Object.values(captchas.value).at(-1),
    sms: messages.value.at(-1)?.code,
  })),
]
