import { picture } from '../server/addresses'
import { day } from './calendar'
import { fixed } from './fixed'
import { scenicAreas } from './scenicAreas'

/** A card of the vendor's membership. Balances in yuan, `accountAllBalance` in fen. */
export interface MemberCard {
  cardId: string
  cardNo: string
  cardLevel: string
  cardType: string
  cardLevelDescript: string
  cardLevelListOrder: number
  cardFlag: string
  dateEnd: string
  accountBalance: number
  accountTreatBalance: number
  accountAllBalance: number
  pointBalance: number
}

/** A visitor's membership at the vendor. It also has the fields of the first card. */
export interface Member extends MemberCard {
  memberId: string
  memberToken: string
  name: string
  mobile: string
  couponNum: number
  memberBalanceUsable: number
  cardLevelEndDate: string
  cardListDto: MemberCard[]
  pointCardListDto: MemberCard[]
}

/** A visitor with an account of the app. */
export interface Visitor {
  id: string
  phone: string
  password: string
  nick: string
  avatar: string
  /** Empty for a visitor who has only ever signed in by phone number. */
  openId: string
  mchUserId: string
  /** 1: an active member of the platform's own membership. */
  status: 0 | 1
  /** The visitor's public profile. Sex: 0 male, 1 female, and whether other visitors can see it. */
  sex?: 0 | 1
  displaySexLabel?: 0 | 1
  profile?: string
  birthday?: string
  /** 1: an account of the operator or of a scenic area. */
  officialAccount?: 0 | 1
  /** Missing for visitors who never joined. */
  member?: Member
}

export interface StaffMember {
  id: string
  name: string
  phone: string
  account: string
  password: string
  avatar: string
  roleName: string
  /** The scenic area whose gate they work at. Missing for staff who may redeem codes everywhere. */
  scenicId?: string
}

/** The identity card numbers of the first visitor and their child. */
export const idNumbers = { 林疏桐: '529901198804123703', 林见山: '52990220150708370X' }

const levels = [
  { cardLevel: 'V1', cardLevelDescript: '云帆银卡' },
  { cardLevel: 'V2', cardLevelDescript: '云帆金卡' },
  { cardLevel: 'V3', cardLevelDescript: '云帆铂金卡' },
]

const card = (cardNo: string, level: 1 | 2 | 3, recharged: number, gifted: number, points: number): MemberCard => ({
  ...(levels[level - 1] as (typeof levels)[0]),
  cardId: `${Number(cardNo) % 1_000_000}`,
  cardNo,
  cardType: 'VELCARD',
  cardLevelListOrder: level,
  cardFlag: 'MEMBER',
  dateEnd: day(365),
  accountBalance: recharged,
  accountTreatBalance: gifted,
  accountAllBalance: Math.round((recharged + gifted) * 100),
  pointBalance: points,
})

function member(visitorId: string, name: string, mobile: string, cards: MemberCard[]): Member {
  const [first] = cards as [MemberCard]
  return {
    ...first,
    memberId: `70${visitorId}`,
    memberToken: `member-${visitorId}`,
    name,
    mobile,
    couponNum: 3,
    memberBalanceUsable: cards.reduce((fen, one) => fen + one.accountAllBalance, 0) / 100,
    cardLevelEndDate: first?.dateEnd ?? '',
    cardListDto: cards,
    pointCardListDto: cards,
  }
}

/** The membership that the vendor gives a new visitor. The number of its card isn't one of those below. */
export const newMember = (visitorId: string, name: string, mobile: string): Member =>
  member(visitorId, name, mobile, [card(`620002${visitorId}01`, 1, 500, 20, 600)])

/** The membership of a visitor who has only bound a printed card, before it is among their cards. */
export const cardlessMember = ({ id, nick, phone }: Visitor): Member => member(id, nick, phone, [])

type About = Partial<Pick<Visitor, 'openId' | 'sex' | 'displaySexLabel' | 'profile' | 'birthday' | 'officialAccount'>>

function visitor(number: number, nick: string, about: About, cards?: { name: string; cards: MemberCard[] }): Visitor {
  const id = `${number}`
  const phone = `1380000${id}`
  return {
    id,
    phone,
    password: '123456',
    nick,
    avatar: picture(`avatar/${id}.png`),
    openId: `oVelmora${id}`,
    mchUserId: `50${id}`,
    status: cards ? 1 : 0,
    ...about,
    member: cards && member(id, cards.name, phone, cards.cards),
  }
}

/**
 * 1001 has everything: a membership with two cards, balance, points. 1002 has just signed up. 1003 is also a guide.
 * 1006 is a member with three cards, 1007 one without any. The others write notes and comments, 1011 and 1012 from
 * official accounts. 1021 to 1024 are members who have applied to be distributors. 1025 is a member whom the messaging
 * platform doesn't know. All have the password 123456.
 */
export const visitors = (): Visitor[] => [
  visitor(
    1001,
    '山野来信',
    { sex: 1, displaySexLabel: 1, profile: '写信给每一座山。', birthday: '1992-04-18' },
    {
      name: '林疏桐',
      cards: [card('620001001001', 2, 680, 120, 2460), card('620001001002', 1, 50, 0, 130)],
    },
  ),
  visitor(1002, '知夏慢行', {}),
  visitor(
    1003,
    '石头向导',
    { sex: 0, displaySexLabel: 1, profile: '云隐山十二年，哪块石头上等云海最好，问我。' },
    { name: '石清和', cards: [card('620001003001', 1, 0, 0, 320)] },
  ),
  visitor(1004, '一粒盐', { sex: 1, displaySexLabel: 0, profile: '吃饭比看景重要。' }),
  visitor(1005, '小满的相机', { sex: 0, displaySexLabel: 1, profile: '一台旧相机，两双走坏的鞋。' }),
  visitor(
    1006,
    '带娃走天涯',
    { sex: 1, displaySexLabel: 1, profile: '两个娃，一辆车，走到哪儿算哪儿。' },
    {
      name: '田知秋',
      cards: [
        card('620001006001', 3, 1200.1, 300.2, 5120),
        card('620001006002', 2, 88.5, 0, 640),
        card('620001006003', 1, 0, 20, 0),
      ],
    },
  ),
  visitor(1007, '听雨的阿黎', { sex: 1, displaySexLabel: 1, profile: '' }, { name: '龙黎', cards: [] }),
  visitor(1008, '老周骑行记', { sex: 0, displaySexLabel: 1, profile: '六十岁开始骑车，已经绕湖一百二十圈。' }),
  visitor(1009, '南风过境', { profile: '只拍早上六点以前的霁川。' }),
  visitor(1010, '豆花加辣', { sex: 1, displaySexLabel: 1, profile: '豆花要加辣，路要走小的。' }),
  visitor(1011, '霁川文旅', { profile: '霁川市文化和旅游局官方账号。', officialAccount: 1 }),
  visitor(1012, '云隐山景区', { profile: '今天有没有云海，七点前告诉你。', officialAccount: 1 }),
  visitor(1021, '半山采茶', {}, { name: '吴采薇', cards: [card('620001021001', 1, 0, 0, 60)] }),
  visitor(1022, '云上阿布', {}, { name: '杨布云', cards: [card('620001022001', 1, 0, 0, 0)] }),
  visitor(1023, '过路的风', {}, { name: '龙过溪', cards: [card('620001023001', 1, 0, 0, 15)] }),
  visitor(1024, '前台小唐', {}, { name: '唐晓棠', cards: [card('620001024001', 2, 100, 0, 880)] }),
  visitor(1025, '不用微信的老吴', { openId: '' }, { name: '吴守拙', cards: [card('620001025001', 1, 300, 0, 90)] }),
]

export const staff = (): StaffMember[] =>
  (
    [
      ['1', '周闻溪', '13800002001', 'zhouwx', '票务主管'],
      ['2', '田小满', '13800002002', 'tianxm', '检票员', '1001'],
      ['3', '龙海川', '13800002003', 'longhc', '检票员', '1008'],
    ] as const
  ).map(([id, name, phone, account, roleName, scenicId]) => ({
    id,
    name,
    phone,
    account,
    password: '123456',
    avatar: picture(`avatar/staff-${id}.png`),
    roleName,
    scenicId,
  }))

/** A tour guide. Money in fen for a day. */
export interface Guide {
  id: string
  name: string
  avatar: string
  /** 0 male, 1 female. */
  sex: 0 | 1
  age: number
  /** Years at work. */
  years: number
  phone: string
  language: string
  starLevel: number
  tags: string[]
  scenicIds: string[]
  /** The guide's own account as a visitor. */
  visitorId?: string
  dayPrice: number
  brief: string
  /** HTML. */
  introduction: string
  meetingPoint: string
}

const guide = (
  id: number,
  [name, sex, age, years]: [string, 0 | 1, number, number],
  [language, starLevel, yuan]: [string, number, number],
  tags: string[],
  scenicIds: string[],
  brief: string,
  visitorId?: string,
): Guide => ({
  id: `${id}`,
  name,
  avatar: picture(`avatar/guide-${id}-${sex ? 'woman' : 'man'}.png`),
  sex,
  age,
  years,
  phone: `1380000${id}`,
  language,
  starLevel,
  tags,
  scenicIds,
  visitorId,
  dayPrice: yuan * 100,
  brief,
  introduction: `<p>${brief}</p><p>从事导游工作${years}年，持有国家导游资格证，熟悉${scenicIds
    .map((scenicId) => scenicAreas.find((one) => one.id === scenicId)?.name)
    .join('、')}的路线与掌故。</p>`,
  meetingPoint: `${scenicAreas.find((one) => one.id === scenicIds[0])?.name}游客中心门口`,
})

export const guides: Guide[] = fixed([
  guide(
    5001,
    ['石清和', 0, 36, 12],
    ['普通话', 5, 480],
    ['登山达人', '会拍照'],
    ['1001', '1010'],
    '在云隐山走了十二年，知道哪块石头上等云海最好。',
    '1003',
  ),
  guide(
    5002,
    ['杨晚亭', 1, 29, 6],
    ['普通话', 4.5, 360],
    ['讲故事', '亲子'],
    ['1008', '1012'],
    '把古城的砖瓦讲成故事，孩子们叫她亭亭姐。',
  ),
  guide(
    5003,
    ['吴鹿鸣', 0, 33, 9],
    ['普通话', 5, 420],
    ['户外', '急救证'],
    ['1002', '1011'],
    '溪谷边长大，漂流和溯溪都跟着他走。',
  ),
  guide(
    5004,
    ['龙阿朵', 1, 26, 4],
    ['苗语', 4.5, 320],
    ['民族歌舞', '长桌饭'],
    ['1004'],
    '禾岭寨子里的姑娘，会唱迎客歌，也会插秧。',
  ),
  guide(
    5005,
    ['Claire 沈', 1, 31, 7],
    ['英语', 5, 680],
    ['双语', '摄影'],
    ['1001', '1003', '1008'],
    '中英双语讲解，接待过四十多个国家的客人。',
  ),
  guide(
    5006,
    ['田守竹', 0, 45, 20],
    ['普通话', 4, 300],
    ['植物', '慢游'],
    ['1006', '1007'],
    '竹农出身的老导游，一路能认出八十种草木。',
  ),
])
