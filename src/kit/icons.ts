/** Outlines of the few signs that the page frame itself draws, on a grid of 24 by 24. */
export const navIcons = {
  back: 'M15 4.5 7.5 12l7.5 7.5',
}
