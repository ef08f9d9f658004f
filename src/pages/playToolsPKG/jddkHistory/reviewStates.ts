/** The states of a post's review, by its `audited`. */
export const reviewStates: readonly { label: string; colour: string }[] = [
  { label: '待审核', colour: '#fa9d3b' },
  { label: '审核通过', colour: '#07c160' },
  { label: '审核不通过', colour: '#fa5151' },
]
