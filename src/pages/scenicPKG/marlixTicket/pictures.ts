/** The addresses of a product's pictures: the vendor joins them by ";", or by "," where there is no ";". */
export const pictureList = (joined: string): string[] => joined.split(joined.includes(';') ? ';' : ',')
