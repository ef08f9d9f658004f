/**
 * Returns the link to a page of the app, for the records of banners, icons and menus:
 * `{ name: '找导游', ...pageLink('/pages/guide/main') }`. Links to content have its kind and id instead,
 * such as `{ type: 'scenic', sourceId: '1001' }`.
 */
export const pageLink = (path: string) => ({
  type: 'applet_path',
  sourceId: Buffer.from(path).toString('base64url'),
})
