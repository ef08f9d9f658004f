/**
 * A link record as banners, icons and menus carry them, to any page of the app:
 * `{ name: '找导游', ...pageLink('/pages/guide/main') }`. Links to content name its kind and id instead,
 * such as `{ type: 'scenic', sourceId: '1001' }`.
 */
export const pageLink = (path: string) => ({
  type: 'applet_path',
  sourceId: Buffer.from(path).toString('base64url'),
})
