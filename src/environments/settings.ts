/**
 * Build settings: the only place for addresses, keys and host names. The client, the launch pages and
 * the development server read them, so both ends of an agreement stand here once.
 */
export interface Environment {
  /** Production build: registers the update worker of the web client. */
  readonly production: boolean;
  readonly version: string;
  /** Base address of the server interface, without a slash at the end. */
  readonly apiurl: string;
  /** Server root, ending in "/". */
  readonly apibaseURL: string;
  /** Base address to use inside signatures instead of `apiurl`; empty when the two are the same. */
  readonly internalApiurl: string;
  /** Identity of the build, used until a tenant is loaded. */
  readonly apiId: string;
  readonly apiSecretKey: string;
  readonly domainID: string;
  /** Address of the build's own tenant, ending in "/": for phones and for a page opened on localhost. */
  readonly appDomainbaseURL: string;
  readonly isDynamicBinding: boolean;
  readonly isClientBinding: boolean;
  readonly singleDomain: boolean;
  readonly domainList: readonly string[];
  readonly isSandbox: boolean;
  readonly clientName: string;
  readonly showCustomText: boolean;
  readonly ipifyUrl: string;

  /** Pass phrase of the encrypted store, shared with the launch pages. */
  readonly storePassPhrase: string;
  /** Fixed part behind the tenant's secret in the key of ciphered fields. */
  readonly fieldKeyPart: string;
}

const origin = globalThis.location?.origin ?? 'http://localhost:4200';

/** What holds for every build. Point `apiurl` and its neighbours at a platform server to leave the development server. */
export const settings: Omit<Environment, 'production'> = {
  version: '1.0.0',
  apiurl: `${origin}/api`,
  apibaseURL: `${origin}/`,
  internalApiurl: '',
  apiId: 'learner-client',
  apiSecretKey: 'development-build-key',
  domainID: '1',
  appDomainbaseURL: 'http://harbour.example/',
  isDynamicBinding: false,
  isClientBinding: false,
  singleDomain: false,
  domainList: [],
  isSandbox: false,
  clientName: '',
  showCustomText: false,
  ipifyUrl: `${origin}/outside/ip`,

  storePassPhrase: 'k@pelMu@r$1963',
  fieldKeyPart: 'QK7T204M58816w',
};
