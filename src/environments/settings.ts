/**
 * Build settings: the only place for addresses, keys and host names. The client, the launch pages and
 * the development server read them, so both ends of an agreement stand here once.
 */
export interface Environment {
  /** Production build: registers the update worker of the web client. */
  readonly production: boolean;
  readonly version: string;

  // The platform server

  /** Base address of the server interface, without a slash at the end. */
  readonly apiurl: string;
  /** Server root, ending in "/". */
  readonly apibaseURL: string;
  /** Base address to use inside signatures instead of `apiurl`; empty when the two are the same. */
  readonly internalApiurl: string;
  /** Address of the build's own tenant, ending in "/": for phones and for a page opened on localhost. */
  readonly appDomainbaseURL: string;
  /** Identity of the build, used until a tenant is loaded. */
  readonly apiId: string;
  readonly apiSecretKey: string;
  readonly domainID: string;
  /** Fixed part behind the tenant's secret in the key of ciphered fields. */
  readonly fieldKeyPart: string;
  /** The same for the link that hands the learner over to the tenant's web portal. */
  readonly autoLoginKeyPart: string;
  /** Words inside the digests that answer a one-time password. */
  readonly otpValidWord: string;
  readonly otpExpiredWord: string;

  // Outside services. Most are used only where the tenant's settings or courses ask for them.

  /** Where people sign in with an account of LinkedIn, Microsoft or Zoom. */
  readonly linkedInUrl: string;
  readonly microsoftUrl: string;
  readonly zoomUrl: string;
  /** Host name of the Vimeo player; here a path, since the development server plays such films itself. */
  readonly vimeoPlayerHost: string;
  /** Where a video site serves its bare players, below "/embed/". */
  readonly videoEmbedUrl: string;
  /** Shows office documents: its page "/viewer" takes their address. */
  readonly documentViewerUrl: string;
  readonly trackerUrl: string;
  readonly tagManagerUrl: string;
  readonly containerUrl: string;
  readonly containers: Readonly<Record<string, string>>;
  /** Further addresses from which the services here load scripts: the pages' own policy lets in no others. */
  readonly scriptUrls: readonly string[];
  readonly engagementUrl: string;
  readonly engagementKey: string;
  /** Tells a visitor's public address as `{"ip": …}`, for the event logs. */
  readonly ipifyUrl: string;
  /** A picture of 5,000,000 bytes by which the app measures the connection. */
  readonly speedTestPicture: string;
  /** Whom the footer names as the platform's maker. */
  readonly makerName: string;
  readonly makerUrl: string;
  readonly appStoreId: string;
  /** The maker's other app: by what phones start it, its pages in their stores, and a link that finds it. */
  readonly otherApp: {
    readonly android: { readonly id: string; readonly storePage: string };
    readonly others: { readonly id: string; readonly storePage: string };
    readonly link: string;
  };
  readonly supportMailbox: string;

  // The build

  /** Pass phrase of the encrypted store, shared with the launch pages. Another one signs everybody out. */
  readonly storePassPhrase: string;
  /** Phone app of many tenants: the theme is downloaded. */
  readonly isDynamicBinding: boolean;
  /** Phone app of one customer's organisations, chosen from a list: the theme is downloaded too. */
  readonly isClientBinding: boolean;
  /** A phone app that always serves the tenant of `appDomainbaseURL`; any other asks for the learner's organisation. */
  readonly singleDomain: boolean;
  /** Names that an app with `isDynamicBinding` suggests while the learner types. */
  readonly domainList: readonly string[];
  /** Has the courses alone, without a menu. */
  readonly isSandbox: boolean;
  /** The customer that the build is made for, if it is one's own. */
  readonly clientName: string;
  /** Hosts whose visitors are led to their organisation's identity service at once. */
  readonly samlHosts: readonly string[];
  /** The sign-in screen tells employees from everybody else, as it does at `samlHosts`. */
  readonly showCustomText: boolean;
  /** Hosts whose partners sign in on a page of the server. */
  readonly partnerHosts: readonly string[];
  /** Hosts that stay with this client although their tenant uses the server's own sign-in page. */
  readonly portalHosts: readonly string[];
}

// Exported, so that a build whose addresses need none of them passes all the same.
export const origin = globalThis.location?.origin ?? 'http://localhost:4200';
/** The phone preview says where the organisation's own server is, and how an app of several organisations asks for one. */
export const { phonePreview, sharedApp } = globalThis as {
  readonly phonePreview?: string;
  readonly sharedApp?: 'name' | 'list' | '';
};

/** What holds for every build. It leads to the development server; docs/deployment.md says what a real one needs. */
export const settings: Omit<Environment, 'production'> = {
  version: '1.0.0',

  apiurl: `${origin}/api`,
  apibaseURL: `${origin}/`,
  internalApiurl: '',
  appDomainbaseURL: phonePreview ?? `${origin}/`,
  apiId: 'learner-client',
  apiSecretKey: 'development-build-key',
  domainID: '1',
  fieldKeyPart: 'QK7T204M58816w',
  autoLoginKeyPart: 'QK7T204M58816wl',
  otpValidWord: 'valid',
  otpExpiredWord: 'expired',

  linkedInUrl: `${origin}/identity/linkedin`,
  microsoftUrl: `${origin}/identity/microsoft`,
  zoomUrl: `${origin}/identity/zoom`,
  vimeoPlayerHost: '/video-host/',
  videoEmbedUrl: `${origin}/video-site`,
  documentViewerUrl: `${origin}/document-viewer`,
  trackerUrl: `${origin}/outside/tracker/`,
  tagManagerUrl: `${origin}/outside/tags`,
  containerUrl: `${origin}/outside/containers`,
  containers: { browser: 'Hb4kWq7N', Android: 'Tz9mRc2L', iOS: 'Vd6xJp3S' },
  scriptUrls: [],
  engagementUrl: `${origin}/outside/engagement`,
  engagementKey: 'm2Vq8Zt5Kc1Xn7Bw4Rj9Ls3Hd6Fg0Py2Ua5Te8Q',
  ipifyUrl: `${origin}/outside/ip`,
  speedTestPicture: `${origin}/outside/speedtest.bmp`,
  makerName: 'Ambrel Info',
  makerUrl: `${origin}/outside/maker`,
  appStoreId: '',
  otherApp: {
    android: {
      id: 'com.ambrel.AmbrelLMSV2',
      storePage: `${origin}/outside/store/apps/details?id=com.ambrel.AmbrelLMSV2`,
    },
    others: { id: 'ambrellms://', storePage: `${origin}/outside/store/ambrellms` },
    link: `${origin}/outside/store/app`,
  },
  supportMailbox: 'support@harbour.example',

  storePassPhrase: 'k@pelMu@r$1963',
  isDynamicBinding: sharedApp === 'name',
  isClientBinding: false,
  singleDomain: !sharedApp,
  domainList: [],
  isSandbox: false,
  clientName: '',
  samlHosts: [],
  showCustomText: false,
  partnerHosts: [],
  portalHosts: [],
};
