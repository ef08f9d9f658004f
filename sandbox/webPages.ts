/*
 * Answers web page requests with HTML that is bundled as text, the ticket stamps with SVG pictures
 * and the member token call with JSON. The pages go out as they are, except the guide map, which
 * first gets the scenic areas written into it.
 */
import { drawPicture } from './pictures'
import { refuse, vendor, web } from './server'
import generator from './web/generator.html?raw'
import map from './web/map.html?raw'
import member from './web/member.html?raw'
import panorama from './web/panorama.html?raw'
import signUp from './web/signUp.html?raw'
import { scenicAreas } from './world'

/**
 * Without this header a string body goes out as `text/plain`, and the browser would show the
 * source of the page.
 */
const html = (text: string) => new Response(text, { headers: { 'Content-Type': 'text/html; charset=utf-8' } })

const mapped = scenicAreas.map(({ id, name, latitude, longitude }) => ({ id, name, latitude, longitude }))

/** Small versions of the web pages that the app shows: generated pages, the guide map, the vendor's member pages. */
export default [
  web.get('h5-generator/h5/*', () => html(signUp)),
  web.get('h5-generator/*', () => html(generator)),
  web.get('h5-map/index.html', () => html(map.replace('/*areas*/ []', JSON.stringify(mapped)))),
  web.get('vendor/member/*', () => html(member)),
  web.get('panorama/index.html', () => html(panorama)),
  /** The stamps on used tickets. */
  web.get<never, { file: string }>(
    'vendor/static/ticket/:file',
    ({ params }) =>
      new Response(drawPicture(`ticket/${params.file}`), { headers: { 'Content-Type': 'image/svg+xml' } }),
  ),
  vendor.get<{ token: string }, { memberToken?: string }>('/api/member/getToken.json', ({ params }) => ({
    token: params.memberToken ? `mx-${params.memberToken}` : refuse('请先登录会员账号'),
  })),
]
