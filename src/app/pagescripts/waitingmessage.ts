import type { UiMessage } from '../model/uimessage';

/** In the session storage: on the web a sign-out begins the page anew. */
export const WAITING = 'waiting message';

export interface WaitingMessage extends UiMessage {
  /** The page that has shown it already. */
  readonly sentAt: string;
}

/** Leaves a message for the next page that shows any. */
export const leaveMessage = (message: UiMessage, sentAt = ''): void =>
  sessionStorage.setItem(WAITING, JSON.stringify([{ ...message, sentAt } satisfies WaitingMessage]));
