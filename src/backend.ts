/**
 * Where the operator's back end lies. This stands apart from the other settings, as `index.html`'s own script needs
 * no more of them. Addresses end without "/".
 */

export const HOST = (import.meta.env.VITE_HOST || location.origin).replace(/\/+$/, '')
/** All services lie under one root: the back end's host and the folder on it. */
export const ROOT = `${HOST}/${import.meta.env.VITE_API_PREFIX}`
/** The app back end. Requests to an address without a host go there. */
export const BASE_URL = `${ROOT}/orvanto-app`
export const IMG_URL = `${ROOT}/img`
/** The `source` that requests name. */
export const SOURCE = '2'
