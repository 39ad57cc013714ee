export const loginModule = {
  signIn: 'v1/User/Signin',
  signInCustomActiveDirectory: 'v1/User/SigninCustomActiveDirectory',
  ssoLogin: 'v1/token/sso/login',
  domainList: 'v1/DomainSettings/GetAllDomain',
  ssoGenerateToken: 'v1/token/sso/generate',
  ssoValidateToken: 'v1/token/sso/validate',
  mobileAuthorize: 'v1/token/sso/mobile/Authorize',
  ssoLoginInMobile: 'v1/token/sso/login/mobile',
  ssoLoginUsingJwtToken: 'v1/token/sso/login/jwt',
  deeplinkurl: 'v1/token/deeplinkurl',
  ssoLoginDeeplink: 'v1/token/sso/login/deeplink',
  updateDeepLinkDetails: 'v1/token/deeplink/Status/update',
  isUserExist: 'v1/B2CUser/SSO/Signin',
  getReferenceData: 'v1/B2CUser/getReferenceData',
  getDuplicate_Email: 'v1/User/GetDuplicate_Email',
  checkTempdata: 'v1/B2CUser/checkTempdata',
  getTempData: 'v1/B2CUser/getTempData',
  v10_ssoLogin: 'v1/token/sso/V10_SSO_Login',
  getsamlidpurl: 'v1/token/saml/getsamlidpurl',
  parsesamlresponse: 'v1/token/saml/parsesamlresponse',
} as const;

export const b2cRegister = {
  register: 'v1/B2CUser/Registration',
  stateBind: 'v1/Organisation/MasterData',
  cityBind: 'v1/Organisation/MasterData',
  speakUp: 'v1/SpeakUp/Request',
  validateregistrationotp: 'v1/B2CUser/IsRegistrationComplete',
  CouponCode: 'v1/B2CUser/CouponCode',
  runInitialConfiguration: 'v1/B2CUser/RunInitialConfiguration',
  getDistributorDetails: 'v1/B2CUser/DistributorDetails',
  getUserType: 'v1/B2CUser/CheckUserType',
  sendEmail: 'v1/B2CUser/SendEmail',
  registrationstatus: 'v1/User/RegistrationStatus',
  location: 'v1/Organisation/MasterData',
  Eventlocation: 'v1/User/EventLocation',
} as const;

export const b2cuser = {
  ThirdPartySignin: 'v1/B2CUser/ThirdPartySignin',
} as const;

export const b2bRegister = {
  register: 'v1/B2BUser/Registration',
  DecryptPassword: 'v1/User/PasswordDecrypt',
  validateotp: 'v1/B2BUser/ValidateOTP',
  requestotp: 'v1/B2BUser/RequestOTP',
  confirmationmail: 'v1/B2BUser/MailConfirmation',
  getUserRegistrationFieldsConfig: 'Admin/MasterManagement/RegistrationFieldConfiguration',
  validateb2bregistrationotp: 'v1/User/IsB2BRegistrationComplete',
} as const;

export const multitenancy = {
  domainName: 'v1/DomainSettings/',
  switchOptions: 'v1/DomainSettings/SwitchOptions',
  languageMaster: 'v1/DomainSettings/GetLanguageDetails',
  timeZoneDetails: 'v1/DomainSettings/TimeZoneDetails',
  getAllDomain: 'v1/DomainSettings/GetAllDomain',
  getSSLCertificate: 'v1/DomainSettings/Certificate',
  getDomainURL: 'v1/DomainSettings/DomainName',
  ValidateClientAccess: 'v1/DomainSettings/ValidateClientAccess',
  domainSwitchValue: 'v1/DomainSettings',
} as const;

export const common = {
  userModule: 'v1/DomainSettings/Module',
  deviceValidity: 'v1/User/CheckDeviceValidity',
  appVersionValidity: 'v1/Appmanagement/version/validate',
  adminModule: 'Admin/DomainSettings/MenuStructure',
  getAllVersions: 'v2/Communication/GetAllVersions',
  getAllTemplatesVersions: 'v2/Communication/GetAllTemplatesVersions',
  ObjectLastActionDetails: 'v2/Shared/ObjectLastActionDetails',
  MostSearchedText: 'v2/Shared/MostSearchedText',
  CatalogueTopicList: 'v1/Catalogue/CatalogueTopicList',
  CatalogueTopicObject: 'v1/Catalogue/CatalogueTopicObject',
} as const;

export const notification = {
  getNotificationList: 'v1/Notification/List',
  setNotificationStatus: 'v1/Notification/Status',
  deleteNotification: 'v1/Notification/Delete',
  getCatrgiryWiseNotification: 'v1/Notification/CategoryWise',
  notificationCountAndCategory: 'v1/Notification/CountAndCategories',
  notificationRead: 'v1/Notification/IsRead',
  botificationRemove: 'v1/Notification/Remove',
} as const;

export const faq = {
  getFaqWithTopic: 'v1/FAQ/FAQWithTopic',
} as const;

export const reference = {
  getReferenceData: 'v1/Reference/ReferenceWithTopic',
} as const;

export const passwordmanagement = {
  passwordRecovery: 'v1/User/RequestOTP',
  validateOTP: 'v1/User/checkrequestedotp',
  changePassword: 'v1/User/PasswordManagement',
  b2bRequestOTP: 'v1/User/B2BRequestOTP',
  GetUserMobileNo: 'v1/User/GetUserMobileNo',
} as const;

export const logging = {
  setDeviceInfo: 'v1/Communication/ActivateCommunicationDeviceInfo?Ref_Domain_ID=',
  saveSession: 'v2/Log/SaveSession?domainID=',
} as const;

export const reportMyPerformance = {
  getPerformanceReport: 'v1/Report/MyPerformance',
  getDropdown: 'v1/Report/MyPerformance/List',
  getReport: 'v1/Report/getReport',
  getCourseCompletionGraph: 'v1/leaderboard/PerformanceReport',
  getLPUserData: 'v1/Report/LearningPath',
  getB2CuserLPData: 'v1/Report/B2CLearningPath',
  GetB2CUserAssessmentCompletionReport: 'v1/Report/AssessmentCompletionReport',
} as const;

export const reportTeamPerformance = {
  getCourseOrgReport: 'v1/Report/TeamCourseOrgReport',
  getAssessmentOrgReport: 'v1/Report/TeamAssessmentOrgReport',
  getCourse: 'v1/Report/CourseTeamPerformance',
  getAssessment: 'v1/Report/TeamAssessmentReport',
  getDropdown: 'v1/Report/TeamPerformance/List',
  getMaster: 'v1/Organisation/Report_GetUserMasterdata',
} as const;

export const vorode = {
  getCourseList: 'v1/courses/Assigned',
  postStatus: 'v1/courses/Status',
  getLatestVorodeData: 'v1/courses/GetLatest',
  postSyncedcall: 'v1/courses/Synced',
  viewCertificate: 'Admin/V2/CertificateFile/View',
  createCertificateUrl: 'Admin/V2/CertificateFile/CertificateUrl',
  removeCertificate: 'v1/Certificate/Remove',
  setSCORMParam: 'v1/Scorm/Parameter',
  getCommunicationID: 'v1/Scorm/InitializeUser',
  UserKeyValues: 'v1/Scorm/UserKeyValues',
  courseDetailsLIVE: 'v1/courses/',
  courseDetailsUAT: 'v1/courses/Details',
  ObjectCompetency: 'v2/Shared/ObjectCompetency',
  ConvertIntoBase64String: 'Admin/V2/PdfFile/ConvertIntoByte',
  Launch: 'v1/courses/Launch',
  CourseWithTopic: 'v1/courses/CourseWithTopic',
} as const;

export const launchSCORM = {
  lmsinitialize: 'v1/Scorm/initialize?Ref_Domain_ID=',
  lmsgetvalue: 'v1/Scorm/getvalue',
  lmssetvalue: 'v1/Scorm/setvalue',
} as const;

export const generic = {
  sendExceptionAsEmail: 'Admin/Logging/sendException',
  catalogue_enroll: 'v1/Catalogue/Enroll',
} as const;

export const widgetsModuleKeys = {
  bannerDetails: 'v1/banner',
  reportPerformance: 'v1/Report/Performance',
  trainingList: 'v1/TrainingManagement/UpcomingTraining',
  splash: 'v1/Splash',
  splashCount: 'v1/Splash',
  trainingCalender: 'Admin/V2/ExcelFile/TrainingCalander',
  reportTeamPerformance: 'v1/Report/TeamPerformance',
  Consent: 'v1/User/Consent',
  ActionOnConsent: 'v1/User/ActionOnConsent',
} as const;
