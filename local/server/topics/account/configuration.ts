import { Hono } from 'hono';
import { localDeployment } from '~/kernel/config/localDeployment';
import type { Env } from '../../Env.ts';
import { Topic } from '../../Topic.ts';

const OWN_TEMPLATES = ['favorite', 'project-remarks', 'sheet-tasks', 'project/item-remarks-tr'];

const ownLook = {
  id: 'o-tz',
  scheme: { tpl: Object.fromEntries(OWN_TEMPLATES.map((name) => [name, `orgs/o-tz/${name}`])) },
  hiddenBlocks: { help: ['videoLessons', 'phone', 'email', 'logo'] },
};

/**
 * The configuration of the sample's organisation, whichever address or file name asks for it. At the address "org/sso"
 * its people log in through single sign-on, at "org/strict" nobody leaves a task without a category, contractor and due
 * date, and "org/o-tz" has words, task rows and a help page of its own.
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
    ...(name === 'o-tz' && ownLook),
  });
});

export const configuration = new Topic({ open: { '/': routes } });
