import { expect, it } from 'vitest'
import { createPinia, setActivePinia } from 'pinia'
import { features, vendor } from '../../../../sandbox/server'
import { answerFetch } from '../../../../sandbox/server/testing'
import { fetchScenicTickets } from './scenicTickets'

it('lists the tickets that the operator shows and the vendor sells, at the vendor’s price', async () => {
  setActivePinia(createPinia())
  const sold = ['A', 'B', 'C'].map((code, index) => ({
    ticketGoodsCode: code,
    productCode: `P${code}`,
    realPrice: index,
  }))
  answerFetch(
    vendor.post<object>('/api/hotel/listProducts.json', () => ({ resultCode: 0, resultInfos: sold })),
    features.post<object, { goodsCodeList: string[] }>('/marlix/ticket/queryForPage', ({ params }) => ({
      records: ['C', 'X', ...params.goodsCodeList.slice(0, 1)].map((code) => ({ name: `票${code}`, goodsCode: code })),
    })),
  )
  expect(await fetchScenicTickets('YYS')).toMatchObject([
    { name: '票C', productCode: 'PC', realPrice: 2 },
    { name: '票A', productCode: 'PA', realPrice: 0 },
  ])
})
