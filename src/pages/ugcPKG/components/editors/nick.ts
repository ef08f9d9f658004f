/** Removes white space at the ends of a nickname, and characters that aren't allowed in it. */
export const tidyNick = (typed: string): string => typed.trim().replace(/[@<\-/]/g, '')

/** Returns what is wrong with a nickname, as a message for the visitor. */
export function faultOf(nick: string): string | undefined {
  if (!nick) return '请填写昵称'
  return nick.length < 2 ? '请设置2-24个字符' : undefined
}
