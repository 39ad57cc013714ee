export type LiveUpdateStatus =
  'checking' | 'downloading' | 'installing' | 'installed' | 'up-to-date' | 'error';

/** New versions of the app's pages without the store. A provider must verify the signature of each package. */
export abstract class LiveUpdate {
  /** Tells that the running version started well, so that it is not rolled back. */
  abstract reportSuccessfulStart(): void;
  abstract isPending(): Promise<boolean>;
  abstract sync(status: (now: LiveUpdateStatus) => void): Promise<void>;
}

/** Asks the learner to rate the app in the store. */
export abstract class StoreRating {
  abstract promptWhenDue(prompt: {
    readonly appName: string;
    readonly usesUntilPrompt: number;
    readonly storeAddresses: { readonly ios: string; readonly android: string };
    readonly texts: Readonly<Record<string, string>>;
    readonly onNegativeFeedback: () => void;
  }): void;
}
