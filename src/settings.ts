/**
 * Build settings, read from the `.env` files and checked once. Addresses end without "/".
 * All services of the operator's back end lie under one root: its host and the folder on it.
 */
const { VITE_HOST, VITE_API_PREFIX, VITE_IMG_Q, VITE_IMG_D } = import.meta.env

const HOST = VITE_HOST || location.origin
const ROOT = `${HOST}/${VITE_API_PREFIX}`

export const settings = {
  HOST,
  API_PREFIX: VITE_API_PREFIX,
  /** The deployment's web pages, and the links that its codes and shared pages carry. */
  ROOT,
  BASE_URL: `${ROOT}/orvanto-app`,
  TQV_API: `${ROOT}/qel-app-api`,
  IMG_URL: `${ROOT}/img`,
  /** The SM2 key pair of the encrypted bodies: public point, private key, both hexadecimal. */
  IMG_Q: VITE_IMG_Q,
  IMG_D: VITE_IMG_D,
  SOURCE: '2',
  DOMAINID: '1',
  NAME: 'Velmora旅游',
} as const
