/** The error that `refuse` throws. It becomes a response with its code and message. */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly code: string,
  ) {
    super(message)
  }
}

/**
 * Ends a call with an error and a message for the visitor:
 * `if (stock < count) refuse('余票不足')`, `const order = find(id) ?? refuse('订单不存在')`.
 */
export function refuse(message: string, code = 'A0400'): never {
  throw new Refusal(message, code)
}
