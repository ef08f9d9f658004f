import { fixed } from './fixed'
import { scenicAreas } from './scenicAreas'

/** A ticket that the vendor sells. Money in yuan; what a day costs and has left: `priceOn`, `stockOn`. */
export interface Ticket {
  /** Its record in the operator's back end, which labels and recommendations name. */
  id: string
  productCode: string
  goodsCode: string
  scenicCode: string
  scenicId: string
  name: string
  forWhom: string
  price: number
  originalPrice: number
  /** How many are sold on a usual day. */
  perDay: number
  /** One named holder for each ticket. */
  realName: boolean
  cancelCondition: 'UL' | 'NC' | 'DT' | 'CC_RULE'
}

const kinds = [
  { letter: 'A', name: '成人票', share: 1, forWhom: '18周岁以上成人' },
  { letter: 'C', name: '儿童票', share: 0.5, forWhom: '6至18周岁，或身高1.2至1.5米' },
  { letter: 'S', name: '长者票', share: 0.5, forWhom: '60周岁以上，入园请带身份证' },
] as const

export const tickets: Ticket[] = fixed(
  scenicAreas
    .filter(({ status, price }) => status && price)
    .flatMap((area) =>
      kinds.map(({ letter, name, share, forWhom }, index) => ({
        id: `${Number(area.id) * 10 + index}`,
        productCode: `${area.marlixScenicCode}-${letter}`,
        goodsCode: `G${area.id}${letter}`,
        scenicCode: area.marlixScenicCode,
        scenicId: area.id,
        name: `${area.name}${name}`,
        forWhom,
        price: Math.round(area.price * share * 0.95),
        originalPrice: area.price * share,
        perDay: area.levelDesc === '5A' ? 3000 : 800,
        realName: area.levelDesc === '5A',
        cancelCondition: letter === 'S' ? 'UL' : 'DT',
      })),
    ),
)
