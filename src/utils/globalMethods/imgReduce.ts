const pictureEnding = /\.(png|jpg|jpeg|gif|webp|svg|bmp|tif|pcx|tga|exif|fpx|psd|cdr|pcd|dxf|ufo|eps|ai|raw|WMF)$/

/** The URL of a smaller version, which the back end keeps beside each picture: "a-small.jpg". */
export const $imgReduce = (url: string | null | undefined, size = 'small'): string =>
  typeof url === 'string' ? url.replace(pictureEnding, `-${size}$&`) : ''
