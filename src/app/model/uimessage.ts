/** What went wrong, as the error dialog lists it for the support team. */
export interface TechnicalError {
  readonly platform: string;
  readonly module: string;
  readonly url: string;
  readonly functionName: string;
  readonly browser: string;
  readonly browserVersion: string;
  readonly os: string;
  readonly cookies: boolean | string;
  readonly osVersion: string;
  readonly screen: string;
  readonly error: { readonly message: string; readonly stack?: string };
}

/** A message of the alert banner; the app's dialog takes the details of an error too. */
export interface UiMessage<Text = string> {
  readonly type: 'success' | 'danger' | 'warning' | 'exception';
  readonly text: Text;
}
