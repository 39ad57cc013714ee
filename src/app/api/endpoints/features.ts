export const learningpath = {
  assigned: 'v1/LearningPath/Assigned',
  getDetails: 'v1/LearningPath/',
  getMasterLPDetails: 'v1/LearningPath/Steps',
  getLPWithCourseDetails: 'v1/LearningPath/StepDetails',
  getCertificate: 'v1/CertificatesDetails/ShowCertificateList',
  lpStatus: 'v1/LearningPath/Status',
  DocumentViewCount: 'v1/LearningPath/DocumentViewCount',
  GameData: 'v2/Game/Status',
  getStepStatus: 'v1/LearningPath/StepStatus',
  AddTriggerEvent: 'v1/LearningPath/AddTriggerEvent',
} as const;

export const userProfile = {
  saveFile: 'Admin/V2/SaveFile/File?DomainID=',
  removeProfilePic: 'v1/User/RemoveUserProfilePicture',
  editProfile: 'v1/User/EditProfile',
} as const;

export const rating = {
  post: 'v1/User/Rating',
} as const;

export const supportModule = {
  getDepartmentList: 'v1/Department',
  postTicketMiniSupport: 'v1/Ticket/Request',
  postTicketFullSupport: 'v1/Ticket',
  postTicketManageClosed: 'v1/Ticket/Manage?DomainID=',
  postTicketConversation: 'v1/Ticket/Manage?DomainID=',
  getTicketTypePendingClose: 'v1/Ticket',
  getTicketDetails: 'v1/Ticket/',
  postmobileBackendDta: 'v1/User/APIResponse',
} as const;

export const GlobalSearchModuleKeys = {
  getGlobalSearchResult: 'v1/GlobalSearch/Objects',
  getLearningPathGlobalSearch: 'v1/LearningPathGlobalSearch',
  getGlobalSearchResultList: 'v1/GlobalSearch/ObjectsList',
} as const;

export const SynchronizationModule = {
  SynchronizationScormData: 'v1/Synchronization/ScormCourse',
  getScormData: 'v1/Scorm/OfflineInitialize',
} as const;

export const feedbackModuleKeys = {
  remainingRatings: 'v1/FeedBack/RemainingRating',
  remainingFeedback: 'v1/FeedBack/Remaining',
  feedbackFormGet: 'v1/FeedBack/Form',
  feedbackFormPost: 'v1/FeedBack/Form',
} as const;

export const assessModule = {
  catalogueListWithTopic: 'v1/Catalogue/CatalogueListWithTopic',
  assessmentlistwithtopic: 'v1/assessment/assessmentlistwithtopic',
  status: 'v1/assessment/Status',
  attempts: 'v1/assessment/Attempts',
  expiryComment: 'v1/assessment/ExpiryComment',
  assessment: 'v1/assessment/',
  learningPathAssessmentDetails: 'v1/assessment/learningpath/details',
  statusOnNext: 'v1/assessment/UserAttemptTrack',
  assessmentAttemptHistory: 'v1/assessment/GetAssessmentAttemptHistory',
  AssessmentQuestionOption: 'v1/assessment/AssessmentQuestionOption',
  objectLastActionDetails: 'v2/Shared/ObjectLastActionDetails',
  getUserActivity: 'v1/assessment/UserActivity',
  setUserActivity: 'v1/assessment/UserActivity',
  sendException: 'Admin/Logging/sendException',
} as const;

export const mailconfirmation = {
  userid: 'v1/B2BUser/RegistrationConfirmation',
} as const;

export const b2cThirdParty = {
  isThirdParty: 'v1/B2CUser/thirdParty',
} as const;

export const AnnualDeclaration = {
  getMandatoryMasterAndMasterData: 'v1/AnnualDeclaration/GetMandatoryMasterAndMasterData',
  getMasterData: 'v1/Organisation/Masterdata',
  postMasterData: 'v1/User/EditProfile',
} as const;

export const Sms = {
  sendSms: 'SendSms',
} as const;

export const b2cIndex = {
  Related: 'v1/Home/Related',
} as const;

export const UserLibrary = {
  points: 'v1/Synchronization/Points',
} as const;

export const identityProvider = {
  linkuser: 'v1/idp/linkuser',
  checkuserexist: 'v1/idp/checkuserexist',
} as const;

export const Communication = {
  EventTrigger: 'v1/Event/Trigger',
} as const;

export const badgeAnimation = {
  getBadges: 'v1/BadgeManagement/UserAssignedBadge',
} as const;

export const addModifyUserFields = {
  CheckUserFieldValue: 'Admin/UserManagement/CheckUserFieldValue',
} as const;

export const addmodifyuser = {
  addmodifyuser: 'Admin/UserManagement/User',
  requestPassword: 'Admin/UserManagement/RequestPassword',
  loginProcess: 'v1/UserAuthentication/SignIn',
  managePassword: 'v1/UserAuthentication/ManagePassword',
} as const;

export const rightsManagement = {
  UserFieldLevelRights: 'Admin/AuthorityManagement/UserFieldLevelRights',
} as const;

export const BOM = {
  psLoginAuthantication: '/LoginAuthentication',
  AddCart: 'bomcal/BOM/PSService',
} as const;

export const paymentgateway = {
  Order: 'v1/UserAuthentication/Order',
  OrderStatus: 'v1/UserAuthentication/OrderStatus',
} as const;

export const pointsAnimation = {
  getpoints: 'v1/User/PointAnimation',
} as const;
