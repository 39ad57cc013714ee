export type CourseWindowEvent =
  | { readonly type: 'loadstart' | 'loadstop'; readonly url: string }
  | { readonly type: 'loaderror'; readonly url: string; readonly message: string }
  | { readonly type: 'exit' };

/** A page shown above the app, with a storage of its own. */
export interface CourseWindow {
  /** Gives the way to stop listening. */
  on(handler: (event: CourseWindowEvent) => void): () => void;
  /** A value of the page's local storage, null when it is absent. May never answer once the window is gone. */
  read(key: string): Promise<string | null>;
  write(key: string, value: string): Promise<void>;
  close(): void;
}

/** A window of the browser beside the app, with the app's own storage. */
export interface PageWindow {
  /** Opens the address. Until then the window is empty. */
  show(url: string): void;
  /** What the window shows; undefined while that is a page of another site. */
  address(): string | undefined;
  close(): void;
  /** Settles once the window is closed, by whomever, or a later call of `openPage` has taken it over by its name. */
  readonly closed: Promise<void>;
}

/** Pages outside the app: in a window above it, or in the phone's own browser. */
export abstract class Windows {
  /**
   * The options are those of the phone's in-app browser: "hardwareback=no,location=no". Where the window has a bar, the
   * name stands in it.
   */
  abstract open(url: string, target: string, options?: string, name?: string): CourseWindow;
  /**
   * Call it with the learner's click, before anything is waited for; otherwise browsers block the window. Undefined
   * when it was blocked all the same. `text` stands in the window until it shows its page.
   */
  abstract openPage(name: string, features?: string, text?: string): PageWindow | undefined;
  /** Says whether it opened: browsers may block it unless it comes with the learner's click. */
  abstract openSystemBrowser(url: string): boolean;
  /** Writes a mail with the learner's mail app. */
  abstract composeMail(to: string, subject: string): void;
  /** Starts another app by package id or scheme. Rejects when it is not installed. */
  abstract launchApp(id: string): Promise<void>;
  /** The page of an app in the phone's store. */
  abstract openStorePage(packageId: string): void;
}
