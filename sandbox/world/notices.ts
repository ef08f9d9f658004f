/*
 * Provides the operator's notices, dated relative to today so that they stay recent whenever the
 * sandbox runs. Each call builds new records, so callers can change them without affecting others.
 */
import { areas, type Area } from './areas'
import { moment } from './calendar'

/** A notice of the operator. The list has the newest first. */
export interface Notice {
  id: string
  title: string
  /** HTML. */
  text: string
  publisher: string
  /**
   * "YYYY-MM-DD HH:mm:ss" in the destination's time, at 09:30 for all notices here.
   */
  publishTime: string
  areaCode: string
  /** Set if the notice is for a single scenic area. */
  scenicId?: string
}

/**
 * `text` goes into the paragraph unescaped, so it may contain markup. An `areaName` that isn't in
 * `areas` throws when `notices` is called, not on import.
 */
const notice = (
  id: number,
  daysAgo: number,
  areaName: Area['name'],
  title: string,
  text: string,
  scenicId?: string,
): Notice => ({
  id: `${id}`,
  title,
  text: `<p>${text}</p>`,
  publisher: '霁川市文旅服务中心',
  publishTime: moment(-daysAgo, '09:30:00'),
  areaCode: (areas.find((one) => one.name === areaName) as Area).areaCode,
  scenicId,
})

/**
 * Nothing sorts this list: keep the days ascending, from 0 to 14, for the newest to come first. It
 * is a function because a constant would keep the dates of the day of import.
 */
export const notices = (): Notice[] => [
  notice(
    6008,
    0,
    '云隐',
    '云隐山今日有云海，建议八点前上山',
    '今晨能见度良好，云海高度约1900米，预计持续到上午十点。索道七点半首班。',
    '1001',
  ),
  notice(
    6007,
    1,
    '霁城',
    '古城夜游船周末加开两班',
    '本周五、周六晚增开21:00、21:30两班，可在“夜游船票”中选择班次。',
    '1008',
  ),
  notice(
    6006,
    2,
    '鹿溪',
    '九叠瀑布上游栈道检修，暂停入园',
    '因栈道检修，九叠瀑布暂停接待，鹿溪峡谷正常开放。已购票游客可随时全额退款。',
    '1011',
  ),
  notice(6005, 3, '月汀', '月汀湖环湖绿道全线贯通', '北岸最后三公里绿道本周开放，新增三处饮水点和一处修车站。', '1007'),
  notice(6004, 5, '禾岭', '禾岭梯田开镰节报名开始', '名额两百位，含长桌饭和割稻体验，报名从速。', '1004'),
  notice(6003, 7, '松泉', '松泉古镇东街夜间限行提示', '19:00至22:00东街仅限步行，请把车停在古镇东、南停车场。', '1003'),
  notice(
    6002,
    10,
    '青崖',
    '青崖洞天地下河船票改为分时预约',
    '每半小时一个时段，请按预约时间到码头，逾时需重新排队。',
    '1005',
  ),
  notice(6001, 14, '霁城', '霁川旅游服务热线全天开通', '遇到问题请拨打0850-5550000，二十四小时有人接听。'),
]
