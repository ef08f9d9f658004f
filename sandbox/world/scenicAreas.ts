/*
 * Turns a short list of facts into the full records of the scenic areas, each of which also
 * carries the same area in the vendor's format. Both formats are filled in one pass from the same
 * values, so they can't disagree about hours, pictures or position. Phone numbers, picture paths
 * and merchant ids are derived from the numeric id. `tickets.ts` builds on the finished records
 * and reads their name, price, status and level, so a change to these facts also changes which
 * tickets exist. A lookup accepts the id or the vendor's code and gives undefined if neither
 * matches.
 */
import { address as webPage, picture } from '../server/addresses'
import type { Subject } from '../pictures/scenery'
import { areas, type Area } from './areas'
import { fixed } from './fixed'
import type { Place } from './places'

/** The vendor's record of a scenic area. */
export interface MarlixScenicInfo extends Place {
  code: string
  /**
   * Holds the area's name; the introduction is in `descriptShort`.
   */
  descript: string
  descriptShort: string
  /**
   * Five URLs in one text, separated by semicolons, with the cover first.
   */
  scenicImageUrl: string
  levelDesc: string
  labelDtoList: { labelDesc: string }[]
  /**
   * With seconds, such as "07:30:00", unlike `openStartTime`, which is "07:30" for the same area.
   */
  startTime: string
  endTime: string
  /**
   * The full address with city and area, while `ScenicArea.detailArea` has only the part within
   * the area.
   */
  address: string
  phone: string
  phoneRsv: string
  /**
   * Empty without a panorama. It opens the second view with `turns=1`, while `threeMapUrl` opens
   * the first view.
   */
  vrUrl: string
}

export interface ScenicArea extends Place {
  id: string
  name: string
  /** "01" a scenic area, "02" a museum or the like. */
  typeId: '01' | '02'
  /** 1 open, 0 no longer operated. */
  status: 0 | 1
  /** 1: closed for the time being. */
  closed: 0 | 1
  areaCode: string
  /**
   * The same value as `areaCode`.
   */
  cityCode: string
  /** "01" to "05" for 1A to 5A, "00" for none. */
  scenicLevel: string
  levelDesc: string
  areaTag: string[]
  description: string
  /** HTML. */
  detail: string
  coverUrl: string
  /**
   * The cover, `homeImage` and this one are the same URL.
   */
  scenicCoverPath: string
  homeImage: string
  /**
   * Four pictures, not including the cover.
   */
  imageList: string[]
  openStartMonth: number
  openEndMonth: number
  openStartTime: string
  openEndTime: string
  /** Opening hours and last entry, by season or part. */
  receptionTime: { name: string; start: string; end: string; stop: string }[]
  blongPlace: string
  detailArea: string
  telephone: string
  way: string
  /**
   * One text with a numbered line for each note, separated by line breaks.
   */
  touristInformation: string
  /** The area's merchant in the platform's shop. */
  subMchId: string
  /** A web page with its panorama. */
  threeMapUrl: string
  ecologyFlag: boolean
  dynamicDisplay: boolean
  /** The popularity by which lists are sorted. */
  hotRate: number
  /** The adult ticket in yuan; 0 if entry is free. */
  price: number
  marlixScenicCode: string
  marlixScenicInfo: MarlixScenicInfo
}

interface Facts {
  /**
   * Other numbers are made from it: 1001 gives the phone number 0850-5551001, the merchant 2001
   * and ticket ids from 10010. It has to be unique, and it is written out here, so entries can
   * change places without changing their ids.
   */
  id: number
  /**
   * Starts the product codes of the area's tickets, such as YYS-A. It must differ from every other
   * code and id, because `findScenicArea` returns the first record that matches either.
   */
  code: string
  /**
   * Also the key under which `tickets.ts` lists the area's special tickets. If only one of the two
   * is renamed, those tickets silently disappear.
   */
  name: string
  area: Area['name']
  at: [latitude: number, longitude: number]
  /**
   * Level 5 does more than change the label: it turns on `dynamicDisplay`, and by default the
   * area's tickets need named holders and have 3000 a day instead of 800.
   */
  level: 0 | 3 | 4 | 5
  /**
   * Two of the tags have an effect besides being shown: 博物馆 makes the type "02", and 自然 sets
   * `ecologyFlag`.
   */
  tags: string[]
  /** The subjects of its pictures; the first one is the cover. */
  views: Subject[]
  intro: string
  story: string[]
  address: string
  /**
   * Opening and closing time as "HH:mm". Without it, the area is open from 08:00 to 17:30.
   */
  hours?: [string, string]
  months?: [number, number]
  way: string
  notes: string[]
  /**
   * With 0, the area gets no adult, child or senior tickets, only those listed for it by name.
   */
  price: number
  hot: number
  reception?: [name: string, start: string, end: string, stop: string][]
  /**
   * Fills both panorama URLs. It needs at least two `views`, since the vendor's URL uses the
   * second one.
   */
  panorama?: boolean
  /**
   * The area keeps status 1, so its tickets still exist.
   */
  closed?: boolean
  /**
   * Sets the status to 0. The record stays in the list and can be found, but no tickets are made
   * for it.
   */
  stopped?: boolean
}

/**
 * Builds both records from one entry. The parameter hides the module's list of the same name, so
 * `facts` means a single entry in here. The function is handed straight to `map`, which also
 * passes the index and the list; an optional second parameter would receive the index.
 */
function scenicArea(facts: Facts): ScenicArea {
  const { id, name, level, tags, intro, address, price } = facts
  const [latitude, longitude] = facts.at
  // Matches the short name. If there is no such area, reading `areaCode` below throws while the
  // module loads.
  const area = areas.find((one) => one.name === facts.area) as Area
  const [opens, closes] = facts.hours ?? ['08:00', '17:30']
  const [firstMonth, lastMonth] = facts.months ?? [1, 1]
  // Goes round the subjects, so a few are enough for any number of pictures. With three subjects,
  // number 4 shows the one at 4 % 3 = 1: for 云隐山 that is scenic/1001-4-ropeway.jpg. An empty
  // `views` would put "undefined" into the path.
  const view = (number: number) => picture(`scenic/${id}-${number}-${facts.views[number % facts.views.length]}.jpg`)
  const imageList = [1, 2, 3, 4].map(view)
  const coverUrl = view(0)
  const telephone = `0850-555${id}`
  // Empty for level 0, while `scenicLevel` becomes "00". `tickets.ts` compares this text with
  // "5A", so its form matters beyond display.
  const levelDesc = level ? `${level}A` : ''
  // One paragraph and one picture for each part of the story. The pictures count from 5 because
  // the cover is 0 and the list has 1 to 4, so no number is used twice. The text goes into the
  // HTML unchanged, so a story or name with `<` or `&` has to be written as HTML.
  const detail = facts.story
    .map((text, index) => `<p>${text}</p><p><img src="${view(index + 5)}" alt="${name}"></p>`)
    .join('')
  return {
    id: `${id}`,
    name,
    typeId: tags.includes('博物馆') ? '02' : '01',
    status: facts.stopped ? 0 : 1,
    closed: facts.closed ? 1 : 0,
    areaCode: area.areaCode,
    cityCode: area.areaCode,
    scenicLevel: `0${level}`,
    levelDesc,
    areaTag: tags,
    description: intro,
    detail,
    latitude,
    longitude,
    coverUrl,
    scenicCoverPath: coverUrl,
    homeImage: coverUrl,
    imageList,
    openStartMonth: firstMonth,
    openEndMonth: lastMonth,
    openStartTime: opens,
    openEndTime: closes,
    receptionTime: (facts.reception ?? []).map(([name, start, end, stop]) => ({ name, start, end, stop })),
    blongPlace: `霁川市${area.fullName}`,
    detailArea: address,
    telephone,
    way: facts.way,
    touristInformation: facts.notes.map((note, index) => `${index + 1}. ${note}`).join('\n'),
    subMchId: `${id + 1000}`,
    threeMapUrl: facts.panorama ? webPage(`panorama/index.html?picture=${facts.views[0]}`) : '',
    ecologyFlag: tags.includes('自然'),
    dynamicDisplay: level === 5,
    hotRate: facts.hot,
    price,
    marlixScenicCode: facts.code,
    marlixScenicInfo: {
      code: facts.code,
      descript: name,
      descriptShort: intro,
      scenicImageUrl: [coverUrl, ...imageList].join(';'),
      levelDesc,
      labelDtoList: tags.map((labelDesc) => ({ labelDesc })),
      startTime: `${opens}:00`,
      endTime: `${closes}:00`,
      address: `霁川市${area.fullName}${address}`,
      latitude,
      longitude,
      phone: telephone,
      phoneRsv: '0850-5550000',
      vrUrl: facts.panorama ? webPage(`panorama/index.html?picture=${facts.views[1]}&turns=1`) : '',
    },
  }
}

const facts: Facts[] = [
  {
    id: 1001,
    code: 'YYS',
    name: '云隐山',
    area: '云隐',
    at: [27.9088, 108.6945],
    level: 5,
    tags: ['云海', '索道', '自然'],
    views: ['pillars', 'ropeway', 'ridges'],
    intro: '千仞石峰立在云上，春看杜鹃，冬看雾凇。',
    story: [
      '云隐山主峰海拔2494米，花岗岩石柱从林海里直直拔起，一年里有两百多天被云雾缠着，山名由此而来。',
      '从雾屏索道上站走到揽云台约四十分钟，步道全程铺设防滑石板。日出前后最容易看到云海，山顶风大，请带一件外套。',
    ],
    address: '雾屏镇揽云路1号',
    hours: ['07:30', '17:00'],
    way: '霁川高铁站乘旅游专线1路，约70分钟到山门。\n自驾：霁云高速雾屏出口，向西6公里到P1停车场。',
    notes: ['实名预约入园，请带身份证原件。', '索道末班下行17:30。', '山顶气温比山下低8℃左右，雨天石阶湿滑。'],
    price: 110,
    hot: 98,
    reception: [
      ['大门', '07:30', '17:00', '15:30'],
      ['雾屏索道', '07:30', '17:30', '16:30'],
    ],
    panorama: true,
  },
  {
    id: 1002,
    code: 'LXXG',
    name: '鹿溪峡谷',
    area: '鹿溪',
    at: [27.5392, 108.8278],
    level: 4,
    tags: ['峡谷', '漂流', '自然'],
    views: ['karst', 'waterfall', 'bridge'],
    intro: '十二公里碧水穿谷而过，夏天漂流，秋天溯溪。',
    story: [
      '鹿溪在石壁间转了十八道弯，最窄处伸手可以同时摸到两边崖壁。谷底常年20℃上下，是霁川人避暑的老地方。',
      '漂流全程约两小时，落差最大的“鹿跳滩”有4米。不想湿身，可以沿谷边栈道徒步到听泉亭。',
    ],
    address: '鸣涧镇溪口村88号',
    hours: ['08:30', '17:00'],
    way: '鹿溪汽车站乘景区接驳车，每30分钟一班。\n自驾：霁鹿高速鸣涧出口，向南9公里。',
    notes: ['漂流遇暴雨或涨水会暂停，身高1.2米以下儿童不能参加。', '请自备换洗衣物，手机可存放在游客中心。'],
    price: 80,
    hot: 91,
  },
  {
    id: 1003,
    code: 'SQGZ',
    name: '松泉古镇',
    area: '松泉',
    at: [27.9841, 109.2263],
    level: 4,
    tags: ['古镇', '夜游', '非遗'],
    views: ['town', 'bridge'],
    intro: '三里青石街，七口老井，灯一亮就听见月琴。',
    story: [
      '古镇沿松泉河而建，明清时是盐茶商队歇脚的码头，至今还住着两千多户人家。',
      '每晚七点半，戏台前有免费的傩戏和竹竿舞。东街的染坊可以自己动手做一块蓝染方巾。',
    ],
    address: '暖水镇古镇东街1号',
    hours: ['00:00', '23:59'],
    way: '松泉客运站步行15分钟。\n自驾：停车请到古镇东、南停车场，街内不通车。',
    notes: ['古镇免费开放，老宅展馆联票可在游客中心购买。', '街上住着居民，晚上十点后请放低声音。'],
    price: 0,
    hot: 88,
  },
  {
    id: 1004,
    code: 'HLTT',
    name: '禾岭梯田',
    area: '禾岭',
    at: [27.6951, 108.9014],
    level: 4,
    tags: ['梯田', '日出', '摄影'],
    views: ['terraces', 'ridges'],
    intro: '三百层水田叠到云边，插秧时节像一面面镜子。',
    story: [
      '禾岭梯田开垦了六百多年，最大落差680米。五月灌水，九月稻黄，冬天偶有薄雪，四季都有摄影人守在观景台。',
      '从一号观景台走到稻香寨约一个半小时，寨子里的长桌饭要提前一天预订。',
    ],
    address: '稻香镇上寨村',
    hours: ['06:00', '18:30'],
    way: '禾岭县城乘乡村公交3路，约50分钟到上寨。\n自驾：山路弯多，建议在山下停车换乘观光车。',
    notes: ['请走田埂步道，不要踩进水田。', '看日出请在5:30前到达观景台。'],
    price: 60,
    hot: 85,
  },
  {
    id: 1005,
    code: 'QYDT',
    name: '青崖洞天',
    area: '青崖',
    at: [28.1723, 109.1838],
    level: 4,
    tags: ['溶洞', '地下河', '亲子'],
    views: ['karst', 'pillars'],
    intro: '地下河上坐船看石笋，三伏天也要披件外套。',
    story: [
      '洞里已经开放的游线长3.2公里，分上下三层，最高的石笋“定崖针”有17米，还在以百年一厘米的速度往上长。',
      '下层地下河可以坐船，约十五分钟。洞内恒温16℃，灯光每十分钟会暗下来一次，好让眼睛看见石头本来的颜色。',
    ],
    address: '石门镇洞口村16号',
    hours: ['09:00', '17:00'],
    way: '青崖汽车站乘旅游公交5路终点下车。\n自驾：霁青高速石门出口，向东4公里。',
    notes: ['洞内湿滑，请穿防滑鞋。', '请勿触摸钟乳石，手上的油脂会让它停止生长。'],
    price: 98,
    hot: 83,
  },
  {
    id: 1006,
    code: 'HPZH',
    name: '篁坪竹海',
    area: '篁坪',
    at: [28.0337, 108.4211],
    level: 4,
    tags: ['竹海', '骑行', '自然'],
    views: ['bamboo', 'lake', 'tea'],
    intro: '十万亩竹子连成一片绿海，风来时满山都是雨声。',
    story: [
      '竹海中间有一条12公里的环湖骑行道，坡缓荫多，带孩子也骑得动。',
      '三月挖春笋，十一月挖冬笋，都可以跟着竹农上山。听竹楼顶层能看到整片竹海。',
    ],
    address: '听竹镇竹海大道9号',
    way: '篁坪县城乘竹海专线，约35分钟。\n自驾：霁篁高速听竹出口即到。',
    notes: ['林区严禁烟火。', '骑行请戴头盔，租车处免费借用。'],
    price: 70,
    hot: 80,
  },
  {
    id: 1007,
    code: 'YTH',
    name: '月汀湖',
    area: '月汀',
    at: [27.4057, 109.0402],
    level: 4,
    tags: ['湖湾', '游船', '露营'],
    views: ['lake', 'flowers'],
    intro: '湖心三座小洲连成一弯月牙，傍晚最好看。',
    story: [
      '月汀湖水面有18平方公里，环湖绿道42公里，湖水清到能看见三米深的水草。',
      '日落前一小时从汀洲码头上船，刚好在月牙洲看太阳落进湖里。北岸草坪可以搭帐篷，需提前预约营位。',
    ],
    address: '汀洲街道环湖东路66号',
    hours: ['08:00', '20:00'],
    way: '月汀高铁站乘摆渡车10分钟。\n自驾：导航“月汀湖东门停车场”。',
    notes: ['湖区禁止游泳和垂钓。', '大风天游船会停航，请留意公告。'],
    price: 45,
    hot: 86,
  },
  {
    id: 1008,
    code: 'JCGC',
    name: '霁川古城',
    area: '霁城',
    at: [27.7189, 109.1921],
    level: 4,
    tags: ['古城', '江岸', '夜游'],
    views: ['town', 'temple'],
    intro: '六百年城墙临着霁江，登楼可以看两江汇合。',
    story: [
      '古城墙还留着2.1公里和四座城门，望川楼是登高看江的好去处，天气好时能看见云隐山的轮廓。',
      '府前街的米豆腐、社饭和擂茶，老店都开在巷子里，跟着排队的本地人走就对了。',
    ],
    address: '府前街道望川路18号',
    hours: ['08:30', '21:30'],
    way: '市内公交1、6、12路到“望川楼”站。\n自驾：江岸停车场离南门最近。',
    notes: ['城墙免费开放，望川楼登楼需购票。', '节假日夜间有灯光秀，江边请看好孩子。'],
    price: 30,
    hot: 89,
  },
  {
    id: 1009,
    code: 'NSWQ',
    name: '暖水谷温泉',
    area: '松泉',
    at: [27.9962, 109.2407],
    level: 4,
    tags: ['温泉', '亲子', '度假'],
    views: ['ridges', 'bamboo', 'snowfield'],
    intro: '松林里藏着三十六个汤池，雪天泡着最舒服。',
    story: [
      '泉水出地温度52℃，富含偏硅酸。三十六个汤池散在松林里，最高处的“望松汤”一次只容六个人。',
      '建议每池泡十五分钟，中间喝点水歇一歇。谷里的松间小馆可以吃到现蒸的温泉蛋。',
    ],
    address: '暖水镇松谷路20号',
    hours: ['10:00', '23:00'],
    way: '松泉古镇南门乘免费接驳车，约12分钟。',
    notes: ['请自备泳衣泳帽，现场有售。', '孕妇、高血压和心脏病患者请遵医嘱。'],
    price: 168,
    hot: 78,
  },
  {
    id: 1010,
    code: 'XJP',
    name: '雪见坪滑雪场',
    area: '云隐',
    at: [27.9311, 108.7286],
    level: 3,
    tags: ['滑雪', '高山草甸'],
    views: ['snowfield', 'ropeway'],
    intro: '冬天滑雪，夏天看星星，海拔1800米的高山草甸。',
    story: [
      '雪见坪有初、中、高级雪道六条，教练可以在线预约，单板双板都有装备出租。',
      '雪季以外，草甸是露营和观星地，晴夜里银河从云隐山背后升起来。',
    ],
    address: '雾屏镇雪见村',
    hours: ['09:00', '16:30'],
    way: '云隐山山门乘雪场班车，约25分钟。',
    notes: ['滑雪请佩戴头盔，初学者请走魔毯区。', '雪具押金可以免押办理。'],
    price: 180,
    hot: 74,
  },
  {
    id: 1011,
    code: 'JDPB',
    name: '九叠瀑布',
    area: '鹿溪',
    at: [27.5566, 108.8619],
    level: 3,
    tags: ['瀑布', '徒步', '自然'],
    views: ['waterfall', 'bamboo'],
    intro: '一条溪水跌了九次，越往上走越安静。',
    story: ['九级瀑布总落差210米，从谷口走到第九叠约两小时。第四叠后面有一条水帘小径，可以从瀑布背后穿过去。'],
    address: '鸣涧镇叠水村',
    way: '鹿溪峡谷游客中心乘摆渡车，约20分钟。',
    notes: ['上游栈道检修，预计两周后重新开放。'],
    price: 40,
    hot: 70,
    closed: true,
  },
  {
    id: 1012,
    code: 'JCBWG',
    name: '霁川博物馆',
    area: '霁城',
    at: [27.7263, 109.1812],
    level: 0,
    tags: ['博物馆', '研学', '免费'],
    views: ['temple', 'town'],
    intro: '一馆看完霁川三千年，镇馆的青铜鹿灯别错过。',
    story: ['馆内常设“山的来处”“盐茶古道”“傩面千相”三个展厅，周末上午有免费讲解，可以提前在线预约。'],
    address: '府前街道文庙路5号',
    hours: ['09:00', '17:00'],
    way: '市内公交6、9路到“博物馆”站。',
    notes: ['周一闭馆，法定节假日除外。', '免费参观，需提前预约时段。'],
    price: 0,
    hot: 76,
  },
  {
    id: 1013,
    code: 'LKGY',
    name: '老矿山公园',
    area: '青崖',
    at: [28.1507, 109.2186],
    level: 0,
    tags: ['工业遗址'],
    views: ['ridges'],
    intro: '朱砂老矿洞改成的小公园。',
    story: ['公园已经停止运营，原址将改建为地质科普营地。'],
    address: '石门镇矿山路1号',
    way: '暂停接待。',
    notes: ['已停止运营。'],
    price: 20,
    hot: 10,
    stopped: true,
  },
]

/** A dozen scenic areas, one of which is closed for now, and another one that is no longer operated. */
export const scenicAreas = fixed(facts.map(scenicArea))

/** Finds a scenic area by its id or the vendor's code. */
export const findScenicArea = (key: string) =>
  scenicAreas.find(({ id, marlixScenicCode }) => key === id || key === marlixScenicCode)
