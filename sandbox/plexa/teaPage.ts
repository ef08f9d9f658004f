import type { BuiltPage } from '@/components/plexa/records'
import { picture } from '../server'
import { pageLink } from '../world'
import { gap, heading, scenic, tabs, text, widget } from './widgets'

const green = '#2f5b2a'

export const teaPage: BuiltPage = {
  id: '7101',
  title: '云隐春茶季',
  configure: { color: '#eef5e6', image: picture('view/4-ridges.jpg'), mode: 'pinned' },
  widgetList: [
    gap(34),
    text('云隐春茶季', 34, '#ffffff', true),
    text('三月二十日至五月五日 · 上山采一杯春天', 14, '#ffffff'),
    gap(66),
    widget(
      'ContainerRowWidget',
      { topMargin: 0, pageMargin: 12 },
      widget('NavigationWidget', {
        mode: 'multi',
        colNumber: 4,
        textColor: '#33402f',
        list: [
          {
            id: '1',
            name: '采茶体验',
            image: picture('icon/tea-green.png'),
            route: { type: 'product', sourceId: '3001' },
          },
          { id: '2', name: '茶山路线', image: picture('icon/route-orange.png'), route: pageLink('/pages/trip/main') },
          {
            id: '3',
            name: '茶乡民宿',
            image: picture('icon/bed-blue.png'),
            route: pageLink('/pages/hotelPKG/home/main'),
          },
          {
            id: '4',
            name: '春茶问卷',
            image: picture('icon/list-teal.png'),
            route: { type: 'plexa_questionnaire', sourceId: '7201' },
          },
        ],
      }),
    ),
    widget('NoticeWidget', {
      text: '本周末采茶名额还剩 46 个，茶园早八点开门，请穿防滑的鞋。',
      mode: 'baseMode',
      textColor: green,
      cardBg: '#ffffff',
      cardRadius: 'round',
      upperLowerMargin: 12,
      pageMargin: 12,
      cardShadow: false,
    }),
    ...heading('茶园与山', green),
    widget(
      'ContainerRowWidget',
      { pageMargin: 12 },
      widget('SwiperWidget', {
        autoplay: true,
        showTitle: true,
        indicatorMode: 'line',
        height: 180,
        list: [
          { image: picture('view/21-tea.jpg'), title: '海拔一千二百米的老茶园', route: scenic('1001') },
          { image: picture('view/22-ridges.jpg'), title: '清晨六点，云从脚下升起来', route: scenic('1001') },
          { image: picture('view/23-bamboo.jpg'), title: '篁坪竹海，走累了就喝茶', route: scenic('1006') },
        ],
      }),
    ),
    ...heading('带走春天', green),
    tabs({
      门票: [widget('ContentListWidget', { content: { type: 'ticket', ids: ['10010', '10060', '10020', '10090'] } })],
      好物: [widget('ContentListWidget', { content: { type: 'marlix_goods', ids: ['4001', '4004', '4005', '4006'] } })],
      住宿: [
        widget('ContentListWidget', {
          content: {
            type: 'hotel_text',
            ids: ['2001-云隐山揽云度假酒店', '2008-听竹轩生态酒店', '2004-松间堂温泉民宿', '2007'],
          },
        }),
      ],
      套餐: [widget('ContentListWidget', { content: { type: 'marlix_combined', ids: ['7901', '7902'] } })],
    }),
    ...heading('采茶须知', green),
    widget(
      'ContainerArticleCardWidget',
      { borderId: 'tea', pageMargin: 12 },
      text(
        '一芽一叶，轻轻往上提，不用指甲掐。\n竹篓由茶农借给您，当天采的鲜叶可以现炒带走。\n山里早晚凉，请带一件外套。',
        14,
        '#3d5a34',
        false,
        'left',
      ),
    ),
    gap(20),
  ],
}
