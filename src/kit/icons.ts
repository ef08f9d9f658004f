/** SVG paths of the few icons that title bars render themselves, on a grid of 24 by 24. */
export const navIcons = {
  back: 'M15 4.5 7.5 12l7.5 7.5',
  down: 'm5 9 7 7 7-7',
  search: 'M11 4.8a6.2 6.2 0 1 1 0 12.4 6.2 6.2 0 0 1 0-12.4m4.7 10.9 4 4',
}
