import { Hono } from 'hono';
import { localDeployment } from '~/kernel/config/localDeployment';
import type { Env } from '../Env.ts';
import { Topic } from '../Topic.ts';

/**
 * The configuration of the sample's organisation, whichever address or file name asks for it. At the address "org/sso" its
 * people log in through single sign-on, and at "org/strict" nobody leaves a task without a category, contractor and due date.
 */
const routes = new Hono<Env>().on('GET', ['/config/*', '/org/:name/config/*'], (c) => {
  const { config } = localDeployment(new URL(c.req.url));
  const name = c.req.param('name');
  return c.json({
    ...config,
    id: 'stroygrad',
    subnet: { name: 'СтройГрад', logo: `${config.server.storageUrl}/logos/СГ` },
    features: { ...config.features, keyCloak: name === 'sso' },
    importantTaskFields: name === 'strict' ? ['categoryIds', 'assignUsers', 'dueDate'] : undefined,
  });
});

export const configuration = new Topic({ open: { '/': routes } });
