/** The flags of the `features` section. An absent one is off, except `canRegister` and `canCreateRootProject`. */
export type FeatureSwitch =
  | 'appendNormativeDescription'
  | 'appendNormativeTitle'
  | 'autoFillUsers'
  | 'bimStatuses'
  | 'canCreateRootProject'
  | 'canRegister'
  | 'categoryForce'
  | 'certificateCheck'
  | 'checkboard'
  | 'checklists'
  | 'cloneWorks'
  | 'disableDwgConvert'
  | 'disableTaskExtraInfo'
  | 'formInstance'
  | 'geolocation'
  | 'importUsers'
  | 'keyCloak'
  | 'loodsman'
  | 'lotsia'
  | 'menuItems'
  | 'msproject'
  | 'offline'
  | 'pilotice'
  | 'projectAttributes'
  | 'projectCodifier'
  | 'reportNumberByTaskCode'
  | 'restore'
  | 'schedule'
  | 'sessionStorage'
  | 'shortTaskCreate'
  | 'skipSubnetPage'
  | 'taskContract'
  | 'taskCreateDict'
  | 'taskCreateEmpty'
  | 'taskJobType'
  | 'taskReportType'
  | 'twoFactorAuthentication'
  | 'vault'
  | 'view'
  | 'wwwLocationDb';

export interface ServerAddresses {
  /** The main server's older interface, ending in "/rs". */
  serviceUrl: string;
  /** The main server's newer interface, ending in "/nrs"; preferred where present. */
  nServiceUrl?: string;
  /** Takes the commands of the older stream. */
  restStream: string;
  /** The websocket of the main server's events. */
  wsStream: string;
  /** Sheets, avatars and attachments. */
  storageUrl: string;
  /** The platform server: forms, views, checkboards, inspection requests. */
  additionalServiceUrl?: string;
  /** The websocket of the platform server's events. */
  additionalWsStream?: string;
  /** A path put after `serviceUrl` in requests for report types. */
  reportTypeServiceUrl?: string;
}

/** Everything that differs between deployments and organisations; plain values that can be written as JSON. */
export interface Configuration {
  id: string;
  /** The app's folder in the device file storage, and whether that storage is used. */
  fileApi: { root?: string; enable: boolean };
  /**
   * The organisation in use. `logo` is the address of a picture, or a css class after "."; `isSingle` marks a build
   * made for one organisation.
   */
  subnet: { name?: string; logo?: string; isSingle?: boolean };
  /** Megabytes. */
  maxAttachmentSize?: number;
  /** Megabytes. */
  maxDocumentSize?: number;
  /** A web page that shows the office document whose address it gets as `url`. */
  officeViewerUrl?: string;
  /** Shown after the version. */
  subVersion?: string;
  diagnostic: { id?: string; aKey?: string; server?: string };
  /** The maps service: its web host, the host that finds addresses, and the key for it. */
  geolocation: { apiKey?: string; mapUrl?: string; geocoderUrl?: string };
  features: Partial<Record<FeatureSwitch, boolean>>;
  serverBuild: { enable?: boolean; major?: number; minor?: number; build?: string };
  /** The usage tracker. With the transport "http" it posts its records to `url`. */
  trackman?: { enable?: boolean; type?: string; transport?: string; name?: string; key?: string; url?: string };
  metrics: { enable?: boolean; yaId?: string | number };
  push: { enable?: boolean; appId?: string; safariWebId?: string; android?: string };
  certificate: { fingerprints?: string[] };
  techSupport: {
    manual?: string;
    troubleshooting?: string;
    videoLessons?: string;
    phone?: string;
    /** The e-mail address up to and including "@". `supportContact` appends the site name for the user's language. */
    email?: string;
    siteUrl?: string;
    enTitle?: string;
    ruTitle?: string;
    /** The page on which users ask the support. */
    questionUrl?: string;
  };
  /** The addresses of the privacy policy; `ios` is the one for the iOS app. */
  privacyPolicy?: { url?: string; ios?: string };
  /** Store pages by operating system. */
  appUrl: { android?: string; ios?: string; windows?: string; wp?: string };
  googleAuthenticatorUrl?: { android?: string; ios?: string };
  server: ServerAddresses;
  /** `origin` is the organisation's web host. */
  client: { origin?: string };
  /** `tpl` maps paths of page templates to the templates that replace them. */
  scheme: { tpl?: Record<string, string> };
  /** `emulateLoadProjects` leaves the older collections empty and receives no commands for them. */
  dev: { emulateLoadProjects?: boolean; logResponse?: boolean };
  /** With `report` "email" task reports are sent by e-mail, not downloaded. */
  reportType: { report?: string };
  reportSettings: Record<string, unknown>;
  languages: { ru?: boolean; en?: boolean; he?: boolean };
  /** Packages that must be installed on the device. */
  requiredPackages: string[];
  /** Ids of pages left out of the side menu. */
  hiddenPages: string[];
  hiddenBlocks: { help?: string[]; settings?: string[] };
  /** Addresses of instructional videos. */
  onboarding?: { schedule?: { create?: string; change?: string; filterAndSort?: string } };
  /** The page opened first after login. */
  defaultPage?: string;
  /** Minutes without input after which the session ends. */
  maxInactiveSessionTime?: number;
  /** Set to false if the servers compress responses: their Content-Length is then not the total for progress. */
  useContentLengthHeader?: boolean;
  /** The error reporter runs only with an address. */
  glitchtip?: { dsn?: string };
  amplitudeApiKey?: string;
  /** Lets a reviewer of the app look around without a user. */
  reviewAccessToken?: string;
  /** The content store of the dictionaries. */
  directus?: { apiToken?: string };
  /** Longer descriptions of normatives are cut. */
  maxNormativeTextLength?: number;
  /** Fields that must be filled in before the user can leave a task. */
  importantTaskFields?: ('categoryIds' | 'assignUsers' | 'dueDate')[];
}
