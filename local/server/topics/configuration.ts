import { Hono } from 'hono';
import { localDeployment } from '~/kernel/config/localDeployment';
import type { Env } from '../Env.ts';

/** The configuration of the sample's organisation, whichever address or file name asks for it. */
export const configuration = new Hono<Env>().on('GET', ['/config/*', '/org/:name/config/*'], (c) => {
  const { config } = localDeployment(new URL(c.req.url));
  const logo = `${config.server.storageUrl}/logos/СГ`;
  return c.json({ ...config, id: 'stroygrad', subnet: { name: 'СтройГрад', logo } });
});
