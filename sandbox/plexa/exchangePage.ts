import type { BuiltPage } from '@/components/plexa/records'
import { picture } from '../server'
import { pageLink } from '../world'
import { gap, heading, text, widget } from './widgets'

/** The exchange zone, which the my tab links to. */
export const exchangePage: BuiltPage = {
  id: '7103',
  title: 'Tovik兑换专区',
  configure: { color: '#fff4ec' },
  widgetList: [
    widget('ImgWidget', {
      url: picture('banner/3-festival.jpg'),
      radius: 0,
      route: pageLink('/pages/myPKG/tkExchange/main'),
    }),
    ...heading('凭兑换码换好礼', '#23283a'),
    text('在合作商户获得的兑换码，可换景区门票、夜游船票与伴手礼。', 14, '#5c6275'),
    gap(16),
    widget('ImgWidget', {
      url: picture('banner/strip-2.jpg'),
      radius: 8,
      route: pageLink('/pages/myPKG/tkExchange/main'),
    }),
    gap(12),
    widget('ImgWidget', {
      url: picture('banner/strip-5.jpg'),
      radius: 8,
      route: pageLink('/pages/shopPKG/pointsMall/main'),
    }),
  ],
}
