export interface PushMessage {
  readonly messageType: 'notification' | 'data';
  readonly text?: string;
  /** Outside text: JSON as a rule, and not always sound. */
  readonly customPayload?: string;
  /** "background" when the learner opened the message from the phone's list. */
  readonly tap?: string;
  readonly show_notification?: string;
}

export abstract class PushMessages {
  /** Rejects when the learner says no. */
  abstract askPermission(): Promise<void>;
  abstract token(): Promise<string>;
  abstract onMessage(handler: (message: PushMessage) => void): void;
}

export interface PushKitNotification {
  /** Flags arrive as the text "true". */
  readonly additionalData: Readonly<Record<string, string>>;
}

/** The push service's own kit on a phone. Any of it may reject. */
export abstract class PushKit {
  abstract start(
    appId: string,
    projectNumber: string,
    on: {
      readonly received: (notification: PushKitNotification) => void;
      readonly opened: (notification: PushKitNotification) => void;
    },
  ): Promise<void>;
  abstract userId(): Promise<string>;
}

/** The phone's own analytics tracker. Each call may reject. */
export abstract class PhoneTracker {
  abstract start(id: string): Promise<void>;
  abstract screen(title: string): Promise<void>;
  /** Names the learner, whose uncaught errors the tracker then reports too. */
  abstract user(id: string): Promise<void>;
  abstract event(category: string, action: string, label: string): Promise<void>;
  abstract timing(category: string, milliseconds: number, variable: string, label: string): Promise<void>;
}
