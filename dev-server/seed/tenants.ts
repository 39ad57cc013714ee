import { harbourPages, quillmorePages } from './infopages.ts';

/** The organisations that the server knows, told apart by host name. */
export type Language = { readonly name: string; readonly code: string };
export type Theme = {
  readonly brand: string;
  readonly onBrand: string;
  readonly brandSoft: string;
  readonly mark: string;
  /** In place of the one that is made of the colours. */
  readonly sheet?: string;
};
export type TenantSeed = {
  readonly id: number;
  readonly name: string;
  readonly about: string;
  readonly hosts: readonly string[];
  readonly languages: readonly Language[];
  readonly theme: Theme;
  /** Which of the catalogues in this folder the learners see. */
  readonly catalogue: 'harbour' | 'quillmore' | 'mina';
  /** Setting -> value, or the ticked options of a check box. The first letters of a name say which control edits it. */
  readonly settings: Readonly<Record<string, string | readonly string[]>>;
  /** The organisation above this one. */
  readonly parent?: number;
  /** False: the organisation's network check refuses this client. */
  readonly admitsClients?: boolean;
  /** Learners stay signed in only on the device on which they have done so last. */
  readonly oneDevice?: boolean;
};

export const english = { name: 'English', code: 'en' };
const arabic = { name: 'العربية', code: 'ar' };
const german = { name: 'Deutsch', code: 'de' };

const harbourTheme: Theme = {
  brand: '#0f566b',
  onBrand: '#ffffff',
  brandSoft: '#e1eff2',
  mark: `<rect width="32" height="32" rx="9" fill="#0f566b"/><path d="M9 17a7 7 0 0 1 14 0z" fill="#f2b544"/><path d="M6 21.5q2.5-2 5 0t5 0 5 0 5 0" fill="none" stroke="#fff" stroke-width="2.2" stroke-linecap="round"/>`,
};
const quillmoreTheme: Theme = {
  brand: '#5a3d96',
  onBrand: '#ffffff',
  brandSoft: '#eeeaf8',
  mark: `<circle cx="16" cy="16" r="16" fill="#5a3d96"/><path d="M9 23C9 14 14 9 23 9c0 9-5 14-14 14zm0 0 8-8" fill="none" stroke="#fff" stroke-width="2.2" stroke-linejoin="round" stroke-linecap="round"/>`,
};
export const plainTheme = (brand: string, brandSoft: string, shape: string): Theme => ({
  brand,
  onBrand: '#ffffff',
  brandSoft,
  mark: `<rect width="32" height="32" rx="9" fill="${brand}"/><path d="${shape}" fill="none" stroke="#fff" stroke-width="2.4" stroke-linecap="round" stroke-linejoin="round"/>`,
});

/** As most organisations have them: written by the names of elements and classes. */
const northlightSheet = `.breadCrumb_vorode:before { content: "\\273A"; }
#new_login { background-color: #1c4f7c; }
.bg_one, .bg_four { border-top: 4px solid #1c4f7c; }
.bg_two, .bg_five { border-top: 4px solid #3a7ca5; }
.bg_three, .bg_six { border-top: 4px solid #f2b544; }
.course_completed, .blue_box { border-left: 4px solid #2f7d4f; }
`;

/** What most organisations leave as it is. */
export const usual = {
  rbtRequestMode: 'HTTP',
  rbtBusinessModel: 'B2B',
  rbtLoginJourney: 'With Login',
  rbtInterface: 'Classic',
  rbtCompleteVersionOfLMS: 'Yes',
  rbtAppRedirectVersion: 'V9',
  rbtMaintenanceMode: 'False',
  rbtAllowUserAccessOverInternet: 'Yes',
  rbtAllowAdminAccessOverInternet: 'Yes',
  rbtAPIRequestMode: 'Normal',
  rbtEncryptionTechnique: 'AES',
  rbtEncryptedurlinresponse: 'No',
  rbtTwoFactorAuthentication: 'No',
  rbtIsAutoLoginbyfingerprint: 'Yes',
  rbtIsNewSignup: 'No',
  rbtSignUp: 'No',
  rbtIsLoginAfterSignUp: 'No',
  rbtIsMPIN: 'No',
  rbtIsCorporateEmailID: 'No',
  rbtAskCompanyName: 'No',
  rbtDisplayCouponCode: 'No',
  rbtCustomActiveDirectory: 'No',
  rbtIsForgotPasswordAllowed: 'Yes',
  rbtShowChangePassword: 'No',
  rbtMissingInfoPopUp: 'No',
  rbtIsDomainDropdown: 'No',
  rbtShowLanguageDropdown: 'Yes',
  rbtADFSSSO: 'No',
  rbtSAMLSSO: 'No',
  rbtIsAzureADAuthentication: 'No',
  rbtJWTSSO: 'No',
  rbtDeepLinkwithautologin: 'No',
  rbtLoginTopBar: 'YES',
  rbtLeftMenuToggle: 'Open',
  rbtTakeScreenshots: 'No',
  rbtShowManageDownloads: 'Yes',
  rbtShowContactUs: 'No',
  rbtIsContachUs: 'No',
  rbtPayment: 'No',
  rbtPoweredByAmbrelInfo: 'Yes',
  rbtIsAdvancedFooter: 'No',
  rbtShowAboutUS: 'No',
  rbtShowDisclaimer: 'No',
  rbtShowTermsAndConditions: 'No',
  rbtShowprivacypolicy: 'No',
  rbtShowPhoneAndFax: 'No',
  rbtManagerFeedBack: 'No',
  rbtSupportModule: 'Advance',
  rbtSendOTPAlert: 'Email',
  rbtShowProjectLogo: 'Only Project Logo',
  rbtOneSignal: 'No',
  rbtMatomoAnalytics: 'No',
  rbtBehaviourofLP: 'Linear',
  rbtEquivalenceApproach: 'No',
  ddlTemplates: 'None',
  ddlSignUpTemplate: 'None',
  ddlSelectDefaultLanguage: 'English',
  ddlTopicStructure: 'Multiple Topic Multiple LI',
  ddlChooseRequiringModule: '',
  chkLoginAuthenticationType: ['Email ID', 'User Name'],
  chkModules: ['E-Learning', 'Learning Path', 'Competency-Proficiency Framework', 'IMS'],
  chkFeedBack: ['NA'],
  chkContentProviders: ['NA'],
  chkUsermanual: ['User Side'],
  chkAdminViewTemplate: ['NA'],
  chkLoginPopUpText: ['NA'],
  chkUserMastersOnRegistration: ['NA'],
  chkPasswordPolicy: ['PASSWORDHASTEN', 'PASSWORDHASLETTER', 'PASSWORDHASDIGIT', 'PASSWORDHASSIGN'],
  txtSessionTimeout: '30',
  txtRetentionPeriodForOfflineApp: '10',
  txtAuthenticationWebServiceUrl: '-',
  txtCustomActiveDirectoryURL: 'NA',
  txtPasswordValidator: '^(?=.*[a-z])(?=.*[0-9])(?=.*[^A-Za-z0-9]).{10,}$',
  txtPasswordPolicy: 'At least 10 characters, with a letter, a digit and a sign such as - or !',
  txtLoginUsernameText: 'USERNAMEEMAILID',
  txtLoginUserNamePHText: 'ENTERUSERNAMEHERE',
  txtPasswordText: 'PASSWORD',
  txtPasswordWatermarkText: 'ENTERPASSWORDHERE',
  txtOTPValidationmessage: 'OTPSENDTOYOUREMAILORMOBILENUMBER',
  txtOthersLoginText: 'NA',
  txtMinimumUserAge: '16.0',
  txtMaximumUserAge: '99.0',
  txtHideProfileForSSO: 'No',
  txtMaintenanceModeURL: '/maintenance',
  txtADFSButtonName: '',
  txtADFSHostUrl: '',
  txtSSOAPPID: '',
  brUserHelpFile: '/media/learner-guide.zip',
  brHelpFile: '/media/learner-guide.zip',
  brLandingPageBackground: '',
};

export const tenants: readonly TenantSeed[] = [
  {
    id: 41,
    name: 'Harbour Academy',
    about: 'The whole product in everyday use',
    hosts: ['harbour.example'],
    languages: [english, arabic, german],
    theme: harbourTheme,
    catalogue: 'harbour',
    settings: {
      ...usual,
      txtAPPID: 'harbour-learning',
      txtAPPKEY: 'b7Lw2uQzR9dKx4VhT8mPf3Yc',
      rbtAPIRequestMode: 'Advance',
      rbtEncryptionTechnique: 'MD5',
      rbtEncryptedurlinresponse: 'Yes',
      chkModules: [...usual.chkModules, 'Assessment', 'Knowledge Management'],
      chkContentProviders: ['Go Learn'],
      chkAdminViewTemplate: ['Advance Admin View', 'Old Admin View'],
      rbtEquivalenceApproach: 'Yes',
      txtTopRightText: 'Training desk: extension 4120, weekdays 8 to 17',
      rbtTakeScreenshots: 'Yes',
      rbtShowContactUs: 'Yes',
      rbtIsAdvancedFooter: 'Yes',
      rbtShowAboutUS: 'Yes',
      rbtShowDisclaimer: 'Yes',
      rbtShowTermsAndConditions: 'Yes',
      rbtShowprivacypolicy: 'Yes',
      ...harbourPages,
      tfMetaDescription: 'Courses for everyone who works at the harbour.',
      tfMetaKeywords: 'harbour, safety, food, guests',
    },
  },
  {
    id: 57,
    name: 'Quillmore',
    about: 'Another look, other languages, password sent as typed',
    hosts: ['quillmore.example'],
    languages: [english, german],
    theme: quillmoreTheme,
    catalogue: 'quillmore',
    settings: {
      ...usual,
      txtAPPID: 'quillmore-press',
      txtAPPKEY: 'Zc5nE1yUj8GtW6sHq0RaXb2M',
      rbtBusinessModel: 'Both',
      txtTopRightText: 'Questions? Ask the people team, room 2.14',
      rbtSupportModule: 'Normal',
      rbtTakeScreenshots: 'Yes',
      rbtShowContactUs: 'Yes',
      ...quillmorePages,
      chkFeedBack: ['Vorode', 'LearningPath'],
      rbtManagerFeedBack: 'Yes',
      rbtBehaviourofLP: '100% View',
      rbtLeftMenuToggle: 'Closed',
      rbtOneSignal: 'Yes',
      txtOneSignalAppID: 'quillmore-messages',
      rbtMatomoAnalytics: 'Yes',
      txtMatomoSiteID: '57',
      txtGoogleTagManagerID: 'quillmore-tags',
      rbtIsAdvancedFooter: 'Yes',
      rbtShowAboutUS: 'Yes',
      rbtShowTermsAndConditions: 'Yes',
      rbtShowprivacypolicy: 'Yes',
      txtVisit: 'http://quillmore.example/autologin.aspx',
      tfMetaDescription: 'Learning at Quillmore, the house of good books.',
      tfMetaKeywords: 'books, editing, publishing',
    },
  },
  {
    id: 63,
    name: 'Mina Learning',
    about: 'Starts in Arabic',
    hosts: ['mina.example'],
    languages: [arabic, english],
    theme: plainTheme('#8a3b12', '#f8ebe3', 'M16 7v18M9 18c0 5 14 5 14 0M12 11h8'),
    catalogue: 'mina',
    settings: {
      ...usual,
      txtAPPID: 'mina-learning',
      txtAPPKEY: 'p4TgK9vXe2BsN7wLr5CdJ1hF',
      ddlSelectDefaultLanguage: arabic.name,
      txtProjectTitle: 'ميناء للتعلّم',
      txtCopyright: 'ميناء للتعلّم',
    },
  },
  {
    id: 71,
    name: 'Beacon Trust',
    about: 'Asks for a one-time password after the password',
    hosts: ['beacon.example'],
    languages: [english],
    theme: plainTheme('#1d5b3a', '#e3f1e9', 'M13 25l1.5-13h3L19 25M16 8V6M9 10l-2-1M23 10l2-1M11 25h10'),
    catalogue: 'harbour',
    settings: {
      ...usual,
      txtAPPID: 'beacon-trust',
      txtAPPKEY: 'h3VqM8zYt6RkD1xPn9SfL4wA',
      rbtAPIRequestMode: 'Advance',
      rbtTwoFactorAuthentication: 'Yes',
    },
  },
  {
    id: 78,
    name: 'Lighthouse Lane',
    about: 'Has the e-learning module alone, without a menu',
    hosts: ['lighthouse.example'],
    languages: [english],
    theme: plainTheme('#7a2e4d', '#f7e8ee', 'M12 25l2-15h4l2 15M13 10l3-4 3 4M10 25h12'),
    catalogue: 'quillmore',
    settings: {
      ...usual,
      txtAPPID: 'lighthouse-lane',
      txtAPPKEY: 'm6DxS2nKw8HfB4tQz7GyV9cE',
      rbtCompleteVersionOfLMS: 'No',
      ddlChooseRequiringModule: 'Vorode',
    },
  },
  {
    id: 82,
    name: 'Dry Dock College',
    about: 'Closed for maintenance',
    hosts: ['drydock.example'],
    languages: [english],
    theme: plainTheme('#3f4f5c', '#e8edf0', 'M7 12h18v7l-3 4H10l-3-4zM16 12V7'),
    catalogue: 'harbour',
    settings: {
      ...usual,
      txtAPPID: 'drydock-college',
      txtAPPKEY: 'w1RzJ5kCb9NvT3gXs6PmE8uL',
      rbtMaintenanceMode: 'True',
    },
  },
  {
    id: 84,
    name: 'Salt Market',
    about: 'Sells courses, with a cart; each learner has one device at a time',
    oneDevice: true,
    hosts: ['saltmarket.example'],
    languages: [english],
    theme: plainTheme('#1f5f5b', '#e2f0ee', 'M8 12h16l-2 11H10zM12 12a4 4 0 0 1 8 0'),
    catalogue: 'harbour',
    settings: {
      ...usual,
      txtAPPID: 'salt-market',
      txtAPPKEY: 'q5NdR8jWk2FsX7bLz4ThC9yM',
      rbtLoginJourney: 'Without Login',
      rbtInterface: 'LXP',
      rbtPayment: 'Yes',
      rbtBehaviourofLP: '100% View',
      ddlTemplates: 'template4',
      chkModules: [...usual.chkModules, 'Shopping Cart'],
    },
  },
  {
    id: 86,
    name: 'Lockside Bank',
    about: 'Only reachable from the office network',
    hosts: ['lockside.example'],
    languages: [english],
    theme: plainTheme('#274690', '#e6ebf7', 'M7 13l9-6 9 6M9 14v9M16 14v9M23 14v9M7 25h18'),
    catalogue: 'harbour',
    admitsClients: false,
    settings: {
      ...usual,
      txtAPPID: 'lockside-bank',
      txtAPPKEY: 'y8HtF4qLx2WnC7vKd5ZrB3jS',
      rbtAllowUserAccessOverInternet: 'No',
      rbtAllowAdminAccessOverInternet: 'No',
    },
  },
  {
    id: 97,
    name: 'Northlight',
    about: 'Lets other systems say who somebody is: work account, Microsoft, LinkedIn, portal links',
    hosts: ['northlight.example'],
    languages: [english, german],
    theme: {
      ...plainTheme('#1c4f7c', '#e2edf6', 'M16 6v6M8 9l3 4M24 9l-3 4M7 20h18M10 25h12'),
      sheet: northlightSheet,
    },
    catalogue: 'harbour',
    settings: {
      ...usual,
      txtAPPID: 'northlight',
      txtAPPKEY: 'q9TrW3mXc7VbE5nZs2KfY8hD',
      rbtAppRedirectVersion: 'V10',
      rbtCustomActiveDirectory: 'Yes',
      txtCustomActiveDirectoryURL: 'https://directory.northlight.example',
      rbtADFSSSO: 'Yes',
      txtADFSButtonName: 'Sign in with your work account',
      txtADFSHostUrl: 'http://{host}',
      txtSSOAPPID: 'northlight-academy',
      rbtSAMLSSO: 'Yes',
      rbtIsAzureADAuthentication: 'Yes',
      txtAzureADClientId: 'northlight-microsoft',
      txtAzureADTenantId: 'northlight',
      txtLinkedInClientID: 'northlight-linkedin',
      txtZoomClientID: 'northlight-zoom',
      rbtJWTSSO: 'Yes',
      rbtDeepLinkwithautologin: 'Yes',
      txtHideProfileForSSO: 'Yes',
    },
  },
];
