import { Hono } from 'hono';
import type { Env } from '../Env.ts';

/** The configuration of the sample's organisation, whichever address or file name asks for it. */
export const configuration = new Hono<Env>().on('GET', ['/config/*', '/org/:name/config/*'], (c) => {
  const { origin, pathname } = new URL(c.req.url);
  const base = origin + /^\/s\/[^/]+/.exec(pathname)![0];
  const socketBase = base.replace(/^http/, 'ws');
  return c.json({
    id: 'sample',
    subnet: { name: 'СтройГрад', logo: `${base}/storage/logos/stroygrad.svg` },
    fileApi: { root: 'SiteField', enable: true },
    maxAttachmentSize: 50,
    maxDocumentSize: 100,
    languages: { ru: true, en: true },
    features: {
      canRegister: true,
      offline: true,
      canCreateRootProject: true,
      geolocation: true,
      restore: true,
      importUsers: true,
      twoFactorAuthentication: true,
      schedule: true,
      view: true,
      checkboard: true,
      checklists: true,
      formInstance: true,
      menuItems: true,
      msproject: true,
      taskContract: true,
      taskJobType: true,
      cloneWorks: true,
      projectAttributes: true,
      projectCodifier: true,
    },
    server: {
      serviceUrl: `${base}/rs`,
      nServiceUrl: `${base}/nrs`,
      restStream: `${base}/rs/commands`,
      wsStream: `${socketBase}/ws/events`,
      storageUrl: `${base}/storage`,
      additionalServiceUrl: `${base}/platform`,
      additionalWsStream: `${socketBase}/ws/platform`,
    },
  });
});
