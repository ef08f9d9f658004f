/*
 * Opens every route that the app itself reports and collects pages that throw an error or show
 * nothing. Four tabs, each in its own browser context, take routes from one shared array until it
 * is empty, and write to one shared list of faults. The queries above the test supply the
 * parameters that some pages can't do without. Only when all tabs are done are the faults and the
 * calls unknown to the sandbox compared with empty lists, so one run reports all of them.
 */
import { expect, test } from '@playwright/test'
import type * as Nav from '@/kit/nav'
import { unknownCalls } from './sandbox.ts'

/** The queries that pages need to have something to show. */
const queries: Record<string, string> = {
  '/pages/plexa/pages/wechat': '?id=7102',
  '/pages/plexa/pages/questionnaire': '?id=7201',
  '/pages/search/main': '?searchKey=茶',
  '/pages/h5PKG/h5Generator/main': '?id=1',
  '/pages/scenicPKG/detail/main': '?id=1001',
  '/pages/hotelPKG/hotelDetail/main': '?code=VH2001',
  '/pages/article/main': '?id=8202',
  '/pages/ugcPKG/shortVideo/main': '?id=8902&pageType=shortVideo',
  '/pages/indexPKG/strategyDetail/main': '?id=9500',
  '/pages/indexPKG/foodsDetail/main': '?id=7001',
  '/pages/indexPKG/cultureDetail/main': '?id=6102&type=5',
  '/pages/indexPKG/pmsDetail/main': '?id=7501',
  '/pages/indexPKG/festivalActivities/detail': '?id=6611',
  '/pages/indexPKG/scenicSpots/main': '?id=5401',
  '/pages/indexPKG/education/group-detail': '?id=5901',
  '/pages/indexPKG/news/list': '?id=6501&title=Velmora旅游',
  '/pages/indexPKG/spotCultures/main': '?scenicId=1001',
  '/pages/indexPKG/spotVideos/main': '?scenicId=1001',
  '/pages/questionnairePKG/questionnaire/main': '?id=9701',
  '/pages/playToolsPKG/dynamicDetail/main': '?id=6102',
  '/pages/playToolsPKG/vmInfoDetail/main': '?id=6102',
  '/pages/playToolsPKG/seenDetail/main': '?id=6401',
  '/pages/playToolsPKG/jpxlDetail/main': '?strategyId=9020',
  '/pages/playToolsPKG/dzyDetail/main': '?strategyId=9020',
  '/pages/playToolsPKG/dzy/selectList': '?strategyIds=["9010","9011"]',
  '/pages/appointmentPKG/scenicDetails/main': '?reservationId=R1001',
  '/pages/appointmentPKG/jdDetail/main': '?id=1001',
  '/pages/shopPKG/marlix/detail': '?id=84005',
  '/pages/shopPKG/marlix/flash': '?id=7001',
  '/pages/ugcPKG/my/index': '?publisherId=1005',
  '/pages/ugcPKG/strategyDetail/main': '?id=8801',
  '/pages/ugcPKG/main/edit-info': '?type=nick',
  '/pages/ai-customer/all/main': '?id=1',
  '/pages/scenicPKG/ai-customer/all/main': '?id=1',
  '/pages/guide/detail': '?id=5001',
  '/pages/guide/place-order': '?id=5001',
  '/pages/servicePKG/complaintDetails/main': '?id=7701',
  '/pages/servicePKG/guideDetails/main': '?id=5201',
  '/pages/servicePKG/rescueMap/main': '?tabType=security&currentLocation={"latitude":27.72,"longitude":109.19}',
  '/pages/luckyWheel/play': '?id=3701',
  '/pages/luckyWheel/detail': '?id=3701',
  '/pages/couponPKG/coupon/main': '?id=7601',
  '/pages/couponPKG/couponPackage/coupon-goods': '?id=7401',
  '/pages/couponPKG/promoCode/main': '?id=7402',
  '/pages/luckyWheel/marlix/index': '?code=wheel',
  '/pages/luckyWheel/marlix/gift-bag': '?code=bag',
  '/pages/luckyWheel/redRain/index': '?code=rain',
  '/pages/luckyWheel/scratchCard/main': '?code=scratch',
}

test('every page of the app opens without an error', async ({ browser, baseURL, request }) => {
  // The pauses alone take time: 290 routes of 120 ms in four tabs are almost 9 seconds, and the
  // loading of the pages comes on top.
  test.setTimeout(240_000)
  const faults: string[] = []
  const routes: string[] = []

  // Pages of one browser context hardly run in parallel, but those of four contexts do.
  const tabs = await Promise.all(
    Array.from({ length: 4 }, async () => {
      const tab = await (await browser.newContext({ baseURL, viewport: { width: 390, height: 844 } })).newPage()
      // An object, not a string, so that the error listener reads the route that is open when the
      // error occurs. An error that comes late is therefore noted under the route opened next.
      const opened = { route: '/' }
      tab.on('pageerror', (error) => faults.push(`${opened.route}: ${error.stack ?? error}`))
      await tab.goto('/')
      return { tab, opened }
    }),
  )
  // The routes are known only inside the app, which offers its navigation as window.nav. The
  // import of Nav is just a type and loads nothing here.
  routes.push(...(await tabs[0]!.tab.evaluate(() => (window as unknown as { nav: typeof Nav }).nav.getRoutes())))
  // With an empty or shortened list the test would pass without opening the pages.
  expect(routes.length).toBeGreaterThan(290)

  await Promise.all(
    tabs.map(async ({ tab, opened }) => {
      // pop takes a route off the array in one step with no await in between, so two tabs never
      // get the same one. It returns undefined at the end, which stops the loop.
      for (let route = routes.pop(); route; route = routes.pop()) {
        opened.route = route
        const seen = await tab.evaluate(
          async (url) => {
            const { nav } = window as unknown as { nav: typeof Nav }
            // A rejected navigation doesn't end the run. What the page shows afterwards decides.
            await nav.relaunch(url).catch(() => {})
            // Long enough for the sandbox's responses to be shown.
            await new Promise((resolve) => setTimeout(resolve, 120))
            // Earlier pages can stay in the document with display: none, so the first one without
            // it is taken. If there is none, the next line throws and the test fails.
            const page = document.querySelector<HTMLElement>('.page:not([style*="display: none"])')!
            // A page without text still passes if it has a picture, a drawing or a progress bar.
            // Only whether the result is truthy matters.
            return page.innerText.trim() || page.querySelector('img, svg, canvas, [role=progressbar]')
          },
          route + (queries[route] ?? ''),
        )
        if (!seen) faults.push(`${route}: shows nothing`)
      }
    }),
  )

  expect(faults).toEqual([])
  expect(await unknownCalls(request)).toEqual([])
})
