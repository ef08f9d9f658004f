/**
 * Pages, forms and blocks that the operator composes in an editor, as trees of widgets. Lengths are in px of a 375 px
 * wide screen. The editor also sends numbers as strings, and an empty string for 0.
 */
export type Units = number | string

/** Points at content of the app, which the content router opens. Without a type it opens nothing. */
export interface ContentLink {
  type: string
  sourceId: string
}

export interface BuiltPage {
  id: string
  title: string
  /** Of questionnaires: the text under the title. */
  description?: string
  configure?: PageSettings | null
  widgetList: Widget[]
}

export interface PageSettings {
  color?: string
  image?: string
  mode?: 'fill' | 'tiled' | 'stretch' | 'pinned' | ''
  /** Of questionnaires: the banner. */
  backgroundImage?: string
}

/** A widget, rendered by the component of the same name. */
export type Widget = {
  [Name in WidgetName]: {
    id: string
    componentName: Name
    props?: WidgetProps[Name] | null
    /** Shown inside containers only. */
    children?: Widget[] | null
    /** On a tabs container: the tab whose panel is shown at first. */
    TabActiveId?: string
    isContainer?: boolean
    isTab?: boolean
    isPrivate?: boolean
  }
}[WidgetName]

export type WidgetName = keyof WidgetProps

export interface WidgetProps {
  TextWidget: TextProps
  ImgWidget: ImgProps
  HotImgWidget: HotImgProps
  SwiperWidget: SwiperProps
  NavigationWidget: NavigationProps
  ImgCubeWidget: ImgCubeProps
  NoticeWidget: NoticeProps
  SegmentationWidget: { height?: Units }
  ContainerRowWidget: { topMargin?: Units; pageMargin?: Units }
  ContainerArticleCardWidget: ArticleCardProps
  ItemInContainerWidget: object
  ContainerTabsWidget: { tab?: { activeId?: string; list?: Tab[] } }
  ItemInTabsWidget: { tabId?: string | number }
  ContentListWidget: { content?: ContentChoice }
  CouponListWidget: CouponListProps
  FormInputWidget: QuestionProps
  FormTextareaWidget: QuestionProps
  FormRadioWidget: ChoiceProps
  FormCheckboxWidget: ChoiceProps
  FormDateWidget: QuestionProps
  FormRateWidget: QuestionProps
}

/* ---------- content ---------- */

export interface TextProps {
  text?: string
  size?: Units
  location?: 'left' | 'center' | 'right' | 'justify' | ''
  color?: string
  bold?: boolean
  /** Spelled so by the editor. */
  lineHieght?: Units
}

export interface ImgProps {
  url?: string
  radius?: Units
  route?: ContentLink
}

export interface HotImgProps {
  hotImage?: { image?: string; hotSpotList?: HotSpot[] }
  radius?: Units
}

/** A box over the picture, measured from its top left corner. */
export interface HotSpot {
  x: Units
  y: Units
  w: Units
  h: Units
  image?: string
  route?: ContentLink
}

export interface SwiperProps {
  list?: { image: string; title?: string; route?: ContentLink }[]
  autoplay?: boolean
  showTitle?: boolean
  indicatorMode?: string
  height?: Units
}

export interface NavigationProps {
  list?: { id: string; image?: string; name: string; route?: ContentLink }[]
  /** "single": a row that scrolls sideways, "multi": a grid. */
  mode?: 'single' | 'multi' | ''
  colNumber?: Units
  rowNumber?: Units
  shape?: string
  indicatorColor?: string
  textColor?: string
  backgroundColor?: string
  backgroundMargin?: Units
  backgroundShape?: string
}

export interface ImgCubeProps {
  config?: { col?: Units; cubeList?: CubeCell[] }
  itemMargin?: Units
  itemRadius?: string
  cubeRadius?: string
}

/** Place and size in cells of the grid; the first row and column are 1. */
export interface CubeCell {
  top: Units
  left: Units
  width: Units
  height: Units
  image?: string
}

export interface NoticeProps {
  text?: string
  mode?: string
  textColor?: string
  cardBg?: string
  cardRadius?: string
  upperLowerMargin?: Units
  pageMargin?: Units
  cardShadow?: boolean
}

/* ---------- containers ---------- */

export interface Tab {
  id: string
  name: string
}

export interface ArticleCardProps {
  borderId?: string
  upperLowerMargin?: Units
  pageMargin?: Units
  text?: string
  size?: Units
  location?: string
}

/* ---------- lists of the back end's content ---------- */

export interface ContentChoice {
  type: 'ticket' | 'marlix_goods' | 'hotel_text' | 'marlix_combined' | 'marlix_coupon' | ''
  ids: string[]
}

export interface CouponListProps {
  content?: ContentChoice
  backgroundColor?: string
  cardImage?: string
  priceColor?: string
  titleColor?: string
  describeColor?: string
  btnTextColor?: string
}

/* ---------- questions ---------- */

export interface QuestionProps {
  label?: string
  /** The key under which the answer is sent. */
  field?: string
  required?: boolean
}

export interface ChoiceProps extends QuestionProps {
  options?: { label: string; id: string }[]
}
