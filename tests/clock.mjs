/**
 * Starts the server at another time, which the environment variable `AT` names. It also moves the `Date` header of the
 * responses, by which the app corrects its clock. The sandbox's README shows how to use it.
 */
import { ServerResponse } from 'node:http'

const Now = Date
const aheadMs = Now.parse(process.env.AT) - Now.now()
globalThis.Date = class extends Now {
  constructor(...values) {
    super(...(values.length ? values : [Now.now() + aheadMs]))
  }
  static now = () => Now.now() + aheadMs
}

const { writeHead } = ServerResponse.prototype
ServerResponse.prototype.writeHead = function (...values) {
  if (!this.headersSent) this.setHeader('Date', new Date().toUTCString())
  return writeHead.apply(this, values)
}
