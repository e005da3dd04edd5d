import type { Deployment } from './deployment';

const storePages = (address: string) => ({ android: `${address}-android`, ios: `${address}-ios` });

/**
 * The default without a deployment: the local server, with all its features on. All addresses are under the page's own
 * space, "/s/<name>".
 */
export function localDeployment({ origin, hostname, pathname }: Pick<Location, 'origin' | 'hostname' | 'pathname'>) {
  const space = /^\/s\/([^/]+)/.exec(pathname)?.[1] ?? 'main';
  const base = `${origin}/s/${space}`;
  const socketBase = `${base.replace(/^http/, 'ws')}/ws`;

  return {
    config: {
      id: 'local',
      subnet: { name: 'Tarnell', logo: '' },
      geolocation: { mapUrl: `${base}/pages`, geocoderUrl: `${base}/pages` },
      techSupport: {
        manual: `${base}/pages/manual`,
        troubleshooting: `${base}/pages/troubleshooting`,
        videoLessons: `${base}/pages/video-lessons`,
        phone: '+7 (000) 000-01-00',
        email: 'support@',
        ruTitle: 'tarnell-example',
        enTitle: 'tarnell-example',
        questionUrl: `${base}/pages/support`,
      },
      appUrl: storePages(`${base}/pages/app`),
      googleAuthenticatorUrl: storePages(`${base}/pages/authenticator`),
      onboarding: {
        schedule: {
          create: `${base}/videos/create.webm`,
          change: `${base}/videos/change.webm`,
          filterAndSort: `${base}/videos/filterAndSort.webm`,
        },
      },
      officeViewerUrl: `${base}/pages/office`,
      privacyPolicy: { url: `${base}/pages/privacy-policy` },
      push: { enable: true },
      server: {
        serviceUrl: `${base}/rs`,
        nServiceUrl: `${base}/nrs`,
        restStream: `${base}/rs/commands`,
        wsStream: `${socketBase}/events`,
        storageUrl: `${base}/storage`,
        additionalServiceUrl: `${base}/platform`,
        additionalWsStream: `${socketBase}/platform`,
      },
      features: {
        autoFillUsers: true,
        bimStatuses: true,
        canCreateRootProject: true,
        checkboard: true,
        checklists: true,
        cloneWorks: true,
        formInstance: true,
        importUsers: true,
        loodsman: true,
        lotsia: true,
        menuItems: true,
        msproject: true,
        pilotice: true,
        projectAttributes: true,
        projectCodifier: true,
        schedule: true,
        taskContract: true,
        taskJobType: true,
        twoFactorAuthentication: true,
        vault: true,
        view: true,
      },
    },
    packageId: 'local.tarnell',
    // A subdomain of "localhost" counts as an organisation's own host.
    hosts: { common: '', operator: '', development: hostname.endsWith('.localhost') ? '' : hostname },
    configServer: { address: `${base}/config/`, key: '', fileSuffix: '' },
    development: { codes: {}, byWebUrl: {}, byId: {} },
  } satisfies Deployment;
}
