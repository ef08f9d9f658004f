import { withQuery } from './query'

/** The messaging platform: sign-in, cards to a chat, and the operator's mini programs. */

export async function isWechatInstalled(): Promise<boolean> {
  return false
}

/** A code with which the back end learns who the visitor is on the platform. Rejects when they refuse. */
export async function getWechatCode(): Promise<string> {
  return 'try-out'
}

export interface MiniProgramCard {
  title: string
  /** A picture of the phone, at most 128 kB. */
  picture: string
  /** The mini program's account id. */
  accountId: string
  /** The page that the card opens, with its query. */
  path: string
  /** Opened where mini programs are unknown. */
  webUrl: string
}

/** Sends a card to a chat that the visitor chooses. */
export async function shareMiniProgram(card: MiniProgramCard): Promise<void> {
  void card
}

/** Opens a mini program at a page. In a browser the app's own page of the same path opens instead. */
export async function launchMiniProgram(accountId: string, path: string): Promise<void> {
  void accountId
  void withQuery(path)
}

/** Opens the customer-service chat of an enterprise. */
export async function openCustomerChat(url: string, enterpriseId: string): Promise<void> {
  void url
  void enterpriseId
}
