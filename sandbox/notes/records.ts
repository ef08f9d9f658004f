import type { ContentNote } from '@/pages/ugcPKG/api'
import { html } from '../reading/html'
import { picture, state, visitors, type Visitor } from '../server'
import { countMarks, isMarked } from '../collection'
import { findScenicArea } from '../world'
import { follows } from './follows'

/** The travel notes of visitors: pictures with a text (14) and short videos (15). */

/** A note as it is stored. `shown` adds what depends on the reader. */
export interface StoredNote extends ContentNote {
  author: string
  /** Likes and collections from before the sandbox started. */
  likesBefore: number
}

export const labels = [
  { id: '8701', name: '避坑指南' },
  { id: '8702', name: '带娃出行' },
  { id: '8703', name: '摄影机位' },
  { id: '8704', name: '本地味道' },
]

type Row = [name: string, scenicId: number, author: number, likes: number, text: string]

const strategies: Row[] = [
  ['古城慢走一天，只花了八十六块', 1008, 1004, 12345, '早上从南门进，先吃一碗社饭垫底。'],
  ['风雨桥头等日落，最佳位置在这里', 1008, 1005, 3421, '东头第三根柱子往左一步，日落前二十分钟到。'],
  ['霁川博物馆的傩面，孩子看了一下午', 1012, 1006, 866, '三楼人最少，还有可以戴的纸面具。'],
  ['下雨天的染坊巷', 1008, 1007, 1204, '蓝布收了，石板亮了，整条巷子只有我和一只猫。'],
  ['古城停车，别信导航', 1008, 1008, 2977, '导航会带你去北门，北门没有车位。停府前停车场，走六分钟。'],
  ['凌晨四点的早市，和一碗米豆腐', 1008, 1010, 9999, '天没亮，摊子的灯先亮。'],
  ['国庆古城限流安排，出发前请看', 1008, 1011, 10000, '节日期间每天限流三万人，请提前一天预约。'],
  ['住在江边三晚的真实感受', 1008, 1009, 431, '第一晚嫌船吵，第三晚没有船声睡不着。'],
  ['汉服拍照路线，半天走完', 1008, 1001, 758, '从城楼到水榭，光线刚好一路跟着你。'],
  ['带爸妈逛古城，少走三千步', 1012, 1006, 640, '先坐摆渡车到最里面，再慢慢往外走。'],
  ['博物馆闭馆前一小时', 1012, 1005, 97, '人都走了，铜鼓前的灯还亮着。'],
  ['云海预报怎么看，一篇讲清楚', 1001, 1012, 23456, '前一天下过雨，夜里放晴，第二天早上八成有云海。'],
  ['云隐山两日，背包里该带什么', 1001, 1003, 1893, '山上比山下低十度，一件防风外套比三脚架重要。'],
  ['鹿溪漂流之后，衣服怎么办', 1002, 1010, 512, '终点有热水和吹风机，五块钱。'],
  ['松泉七口井，一口一口喝过去', 1003, 1004, 388, '第四口最甜，老人说是因为井边有棵桂花。'],
  ['禾岭开镰节，长桌饭怎么报名', 1004, 1011, 1650, '请在节前三天打电话到寨子里，一桌十二人。'],
  ['青崖地下河，冷，但值得', 1005, 1009, 274, '船在黑暗里走了十分钟，然后灯亮了。'],
  ['竹海里的一间茶室', 1006, 1007, 843, '没有招牌，听见水声往左拐。'],
  ['环月汀湖骑行，补给点都在这张图里', 1007, 1008, 1320, '逆时针骑，风在背后，第二个补给点的绿豆汤免费续。'],
]

const videos: Row[] = [
  ['六点的江面，一条船都没有', 1008, 1009, 5210, '雾散之前，只有水声。'],
  [
    '跟着老师傅扎一块蓝布',
    1008,
    1004,
    12888,
    '第一步，把布折成四层，折痕要压实。第二步，用棉线一圈一圈绕紧，越紧，白的地方越白。第三步，下缸，手要稳，十分钟翻一次面。第四步，出缸以后不要急着拆，等风把它吹到半干。最后一步最难，就是等太阳。染坊巷二十七号，周一休息，孩子也可以来，围裙是准备好的。',
  ],
  ['夜游船开过风雨桥的那一刻', 1008, 1005, 8764, '记得坐左舷。\n二十点那班灯最全。'],
  ['古城里的猫，一共十七只', 1008, 1007, 30210, '第十七只在博物馆门口上班。'],
  ['三块钱的灯盏窝，咬下去咔嚓一声', 1008, 1010, 4432, '南门左手边，阿婆下午三点收摊。'],
  ['博物馆奇妙夜，开放预约了', 1012, 1011, 2206, '每周六晚，限八十人。'],
  ['孩子第一次敲铜鼓', 1012, 1006, 931, '敲完不肯走。'],
  ['百年戏台，今晚唱花灯', 1008, 1001, 1188, '老先生七十八岁，一开口全场都静了。'],
  ['城楼上的风', 1008, 1008, 76, '骑到这里，歇一歇。'],
  ['雨后的石板路', 1008, 1002, 0, ''],
  ['蒸社饭的烟火气', 1008, 1010, 655, '糯米、腊肉、野葱，香得走不动。'],
  ['古城灯会倒计时', 1008, 1011, 1999, '元宵前后十五天，每晚十八点亮灯。'],
  ['今早的云海，七点零三分', 1001, 1012, 18340, '明早大概率还有，索道六点半开。'],
  ['石头上等云来', 1001, 1003, 2750, '等了四个小时，值。'],
  ['雪见坪，第一跤', 1010, 1006, 1422, '一共摔了十一次，第二天还要来。'],
  ['漂流最后一个弯', 1002, 1009, 3666, '手机请交给岸上的人。'],
  ['九叠瀑布，一口气看完', 1011, 1005, 845, '从最下面往上走，每一叠的声音都不一样。'],
  ['温泉边的雪', 1009, 1007, 7120, '头发结冰了，人是热的。'],
  ['稻田里的晚霞', 1004, 1004, 2288, '十月第一周，别晚了。'],
  ['溶洞里唱歌是什么声音', 1005, 1010, 590, '自带混响。'],
  ['竹海的风，戴上耳机听', 1006, 1002, 1044, '没有配乐。'],
  ['绕湖二十八公里，一分钟看完', 1007, 1008, 4015, '第一百二十一圈。'],
]

/** Creates a note. Notes from the composer bring all their fields, which override those set here. */
export function stored(id: string, author: string, row: Pick<Row, 0 | 1>, facts: Partial<StoredNote>): StoredNote {
  const scenic = findScenicArea(`${row[1]}`)
  return {
    id,
    author,
    name: row[0],
    scenicId: `${row[1]}`,
    scenicName: scenic?.name,
    dataType: 14,
    auditStatus: 1,
    status: 1,
    likesBefore: 0,
    ...facts,
  }
}

function strategy(index: number, row: Row, facts: Partial<StoredNote> = {}): StoredNote {
  const [, , author, likesBefore, text] = row
  const id = `${8801 + index}`
  // The first note has the maximum number of pictures, the third a single one.
  const views = Array.from(
    { length: [9, 3, 1, 4][index % 4]! },
    (_, view) => `cover/${id}${view ? `-${view}` : ''}.jpg`,
  )
  const label = labels[index % 5]
  return stored(id, `${author}`, row, {
    content: html(text, '# 怎么去', '坐公交到最近的一站，下车跟着人走就对了。', views.at(-1)!, '祝你也有好天气。'),
    coverImg: picture(views[0]!),
    imgList: views.map(picture),
    labelId: label?.id,
    labelName: label?.name,
    likesBefore,
    ...facts,
  })
}

/** The subjects of the six videos that all video notes share. */
const films = ['ridges', 'waterfall', 'festival', 'snowfield', 'lake', 'bamboo']

function video(index: number, row: Row, facts: Partial<StoredNote> = {}): StoredNote {
  const [, , author, likesBefore, text] = row
  const id = `${8901 + index}`
  const cover = picture(`${index % 3 ? 'cover' : 'video'}/${id}-${films[index % 6]}.jpg`)
  const label = labels[index % 6]
  return stored(id, `${author}`, row, {
    dataType: 15,
    content: text,
    coverImg: cover,
    indexImg: cover,
    imgUrl: cover,
    videoUrl: picture(`film/upright-${(index % 6) + 1}.webm`),
    labelId: label?.id,
    labelName: label?.name,
    likesBefore,
    ...facts,
  })
}

/** The newest first. The first visitor has notes in every state of their review. */
export const notes = state<StoredNote[]>('notes', () => [
  strategy(80, ['冬天的古城，人少一半', 1008, 1001, 0, '昨天刚走完，趁热写下来。'], { auditStatus: 0 }),
  video(80, ['江边的第一场雪', 1008, 1001, 0, '还在下。'], { auditStatus: 0 }),
  strategy(81, ['古城民宿，老板人很好', 1008, 1001, 0, '订房请加微信。'], {
    auditStatus: 2,
    reason: '内容中含有联系方式，请删除后重新提交',
  }),
  video(81, ['城楼航拍', 1008, 1001, 0, '飞了五分钟。'], {
    auditStatus: 2,
    reason: '景区内禁止使用无人机，请更换视频',
  }),
  // Rejected without a reason.
  strategy(82, ['随便写写', 1012, 1001, 0, '……'], { auditStatus: 2, reason: null }),
  // Passed its review, and was taken down later.
  strategy(83, ['去年的灯会攻略', 1008, 1001, 35, '已经过期了。'], { status: 0 }),
  ...strategies.map((row, index) => strategy(index, row)),
  ...videos.map((row, index) => video(index, row)),
  // Records with hardly any fields.
  { id: '8890', dataType: 14, author: '1999', likesBefore: 0, scenicId: '1008', auditStatus: 1, status: 1 },
  { id: '8990', dataType: 15, author: '1999', likesBefore: 0, scenicId: '1008', auditStatus: 1, status: 1 },
])

export const isPublished = (note: StoredNote) => note.auditStatus === 1 && note.status === 1

const collectionsOf = (note: StoredNote) =>
  Math.round(note.likesBefore / 9) + countMarks('collect', note.dataType, note.id)
const likesOf = (note: StoredNote) => note.likesBefore + countMarks('like', note.dataType, note.id)

/** The note as a visitor sees it. A single record names its author by `userId` only. */
export function shown(note: StoredNote, guest: Visitor | undefined, single = false): ContentNote {
  const { author } = note
  const person = visitors.value.find(({ id }) => id === author)
  const followed = follows.value.some(({ fan, author: followed }) => fan === guest?.id && followed === author)
  return {
    ...note,
    ...(single
      ? { userId: author }
      : {
          publishUserId: author,
          publishUserNick: person?.nick,
          publishUserNvatar: person?.avatar,
          officialAccount: person?.officialAccount ?? 0,
          subscribe: followed ? 1 : 0,
        }),
    liked: isMarked('like', guest, note.dataType, note.id) ? 1 : 0,
    thumbsUpNum: likesOf(note),
    collected: isMarked('collect', guest, note.dataType, note.id) ? 1 : 0,
    collectionNum: collectionsOf(note),
  }
}

/** The number of likes and collections that an author's notes have. */
export function earned(author: string) {
  const own = notes.value.filter((note) => note.author === author)
  const sum = (count: (note: StoredNote) => number) => own.reduce((total, note) => total + count(note), 0)
  return { likedNum: sum(likesOf), collectedNum: sum(collectionsOf) }
}
