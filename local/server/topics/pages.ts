import { Hono } from 'hono';
import type { Env } from '../Env.ts';
import { Topic } from '../Topic.ts';

const TITLES: Readonly<Record<string, string>> = {
  'privacy-policy': 'Политика конфиденциальности / Privacy policy',
  support: 'Вопрос в поддержку / Ask the support',
};

/** Stands for the pages of the operator's web site to which the app links. */
const routes = new Hono<Env>().get('/:name', (c) => {
  const title = TITLES[c.req.param('name')];
  if (!title) return c.notFound();
  return c.html(`<!doctype html><meta name="viewport" content="width=device-width" /><title>${title}</title>
<h1 style="font: 600 20px/32px sans-serif; margin: 64px auto; max-width: 480px; padding: 0 24px">${title}</h1>`);
});

export const pages = new Topic({ open: { '/pages': routes } });
