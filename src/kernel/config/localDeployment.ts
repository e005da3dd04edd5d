import type { Deployment } from './deployment';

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
      techSupport: { questionUrl: `${base}/pages/support` },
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
