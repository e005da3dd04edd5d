import { Hono } from 'hono';
import { localDeployment } from '~/kernel/config/localDeployment';
import type { Env } from '../Env.ts';
import { Topic } from '../Topic.ts';

/**
 * The configuration of the sample's organisation, whichever address or file name asks for it. At the address "org/sso" its
 * people log in through single sign-on.
 */
const routes = new Hono<Env>().on('GET', ['/config/*', '/org/:name/config/*'], (c) => {
  const { config } = localDeployment(new URL(c.req.url));
  const logo = `${config.server.storageUrl}/logos/СГ`;
  const features = { ...config.features, keyCloak: c.req.param('name') === 'sso' };
  return c.json({ ...config, id: 'stroygrad', subnet: { name: 'СтройГрад', logo }, features });
});

export const configuration = new Topic({ open: { '/': routes } });
