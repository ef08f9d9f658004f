/** Whether text on this colour has to be white. Accepts all CSS colours, as editors write them in different ways. */
export function isDark(color: string): boolean {
  const canvas = document.createElement('canvas')
  canvas.width = canvas.height = 1
  const context = canvas.getContext('2d')
  if (!context) return false
  // Draw the colour on white, in case it is transparent.
  for (const style of ['#fff', color]) {
    context.fillStyle = style
    context.fillRect(0, 0, 1, 1)
  }
  const [red = 255, green = 255, blue = 255] = context.getImageData(0, 0, 1, 1).data
  return red * 0.3 + green * 0.59 + blue * 0.11 < 128
}
