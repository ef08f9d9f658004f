/**
 * The URLs of the operator's back end. They are kept apart from the other settings, as the script in `index.html` needs
 * only these. URLs end without "/".
 */

export const HOST = (import.meta.env.VITE_HOST || location.origin).replace(/\/+$/, '')
/** The root of all services: the back end's host and the folder on it. */
export const ROOT = `${HOST}/${import.meta.env.VITE_API_PREFIX}`
/** The app back end. Requests to a URL without a host go there. */
export const BASE_URL = `${ROOT}/orvanto-app`
export const IMG_URL = `${ROOT}/img`
/** The `source` that requests send. */
export const SOURCE = '2'
