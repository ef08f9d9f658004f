/** Whether the server of a web page responds at all. Frames don't report that their page has failed to load. */
export const isReachable = (address: string): Promise<boolean> =>
  fetch(new URL(address, location.href).origin, { method: 'HEAD', mode: 'no-cors', cache: 'no-store' }).then(
    () => true,
    () => false,
  )
