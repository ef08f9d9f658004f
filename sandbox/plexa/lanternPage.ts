import type { BuiltPage } from '@/components/plexa/records'
import { picture } from '../server'
import { pageLink } from '../world'
import { gap, heading, scenic, text, widget } from './widgets'

const gold = '#ffe2a8'

const drawn = (width: number, height: number, drawing: string) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${width * 3}" height="${height * 3}">${drawing}</svg>`,
  )}`

const button = (words: string) =>
  drawn(
    100,
    44,
    '<rect x="2" y="4" width="96" height="36" rx="18" fill="#e0533d"/>' +
      `<text x="50" y="28" fill="#fff" font-family="sans-serif" font-size="16" font-weight="600" text-anchor="middle">${words}</text>`,
  )

/** Paper with a notch above and below the line at which the coupon is torn off. */
const ticketPaper = drawn(
  346,
  102,
  '<path d="M0 0H297a7 7 0 0 0 14 0H346V102H311a7 7 0 0 0-14 0H0Z" fill="#fff6e6"/>' +
    '<path d="M0 0H90V102H0Z" fill="#ffe7c4"/>',
)

export const lanternPage: BuiltPage = {
  id: '7102',
  title: '古城夜未央',
  configure: { color: '#3a1d33' },
  widgetList: [
    widget('HotImgWidget', {
      radius: 0,
      hotImage: {
        image: picture('banner/8-town.jpg'),
        hotSpotList: [
          { x: 0, y: 0, w: 375, h: 280, route: scenic('1008') },
          { x: 260, y: 214, w: 100, h: 44, image: button('买船票'), route: { type: 'product', sourceId: '3010' } },
        ],
      },
    }),
    widget('NavigationWidget', {
      mode: 'single',
      shape: 'square',
      textColor: gold,
      backgroundColor: 'rgba(255, 226, 168, 0.08)',
      backgroundShape: 'square',
      list: [
        {
          id: '1',
          name: '夜游船',
          image: picture('icon/lantern-red.png'),
          route: { type: 'product', sourceId: '3010' },
        },
        {
          id: '2',
          name: '夜市小吃',
          image: picture('icon/food-orange.png'),
          route: pageLink('/pages/indexPKG/foods/main'),
        },
        {
          id: '3',
          name: '江景房',
          image: picture('icon/hotel-violet.png'),
          route: { type: 'hotel_text', sourceId: '2002' },
        },
        {
          id: '4',
          name: '停车',
          image: picture('icon/parking-blue.png'),
          route: pageLink('/pages/scenicPKG/park/recommend'),
        },
        { id: '5', name: '手作', image: picture('icon/gift-pink.png'), route: { type: 'product', sourceId: '3009' } },
        {
          id: '6',
          name: '问客服',
          image: picture('icon/headset-teal.png'),
          route: pageLink('/pages/ai-customer/chat/main'),
        },
      ],
    }),
    ...heading('今晚领一张', gold),
    widget('CouponListWidget', {
      content: { type: 'marlix_coupon', ids: ['5101', '5102', '5103'] },
      backgroundColor: 'transparent',
      cardImage: ticketPaper,
      priceColor: '#d8482f',
      titleColor: '#4a2430',
      describeColor: '#a37a6a',
      btnTextColor: '#d8482f',
    }),
    ...heading('灯火里的四个角落', gold),
    widget('ImgCubeWidget', {
      itemMargin: 8,
      itemRadius: 'round',
      config: {
        col: 4,
        cubeList: [
          { top: 1, left: 1, width: 2, height: 4, image: picture('view/31-bridge.jpg') },
          { top: 1, left: 3, width: 2, height: 2, image: picture('food/12.jpg') },
          { top: 3, left: 3, width: 1, height: 2, image: picture('view/32-town.jpg') },
          { top: 3, left: 4, width: 1, height: 2, image: picture('food/15.jpg') },
        ],
      },
    }),
    gap(16),
    widget(
      'ContainerArticleCardWidget',
      { borderId: 'lantern', upperLowerMargin: 12, pageMargin: 24 },
      text('每晚七点，沿江两岸一起点灯', 15, '#7a3b22', true),
    ),
    gap(12),
    widget(
      'ItemInContainerWidget',
      {},
      widget('ImgWidget', {
        url: picture('banner/9-bridge.jpg'),
        radius: 0,
        route: { type: 'plexa_wechat', sourceId: '7101' },
      }),
    ),
    gap(16),
    text('灯会期间古城步行街 18:00 至 23:00 禁止车辆通行', 12, 'rgba(255, 226, 168, 0.6)'),
  ],
}
