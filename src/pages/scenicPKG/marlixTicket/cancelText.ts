const texts = new Map(
  Object.entries({
    NC: '不可取消',
    UL: '任意取消',
    DT: '提前取消',
    CC_RULE: '应用取消规则',
    CBD: '指定时间前取消',
    CC_UP: '扣款取消',
  }),
)

/** Returns in a few words how a ticket can be cancelled, or `''` for an unknown code. */
export const cancelText = (code: string | null | undefined): string => texts.get(code ?? '') ?? ''
