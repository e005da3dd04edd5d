import { Hono } from 'hono';
import { html } from 'hono/html';
import type { Env } from '../../Env.ts';
import { showDocument } from '../../showDocument.ts';
import { Topic } from '../../Topic.ts';

const TITLES: Readonly<Record<string, string>> = {
  'privacy-policy': 'Политика конфиденциальности / Privacy policy',
  support: 'Вопрос в поддержку / Ask the support',
  manual: "Руководство пользователя / User's guide",
  troubleshooting: 'Решение проблем / Troubleshooting',
  'video-lessons': 'Видеоуроки / Video tutorials',
  'app-android': 'Приложение в магазине для Android / The app in the store for Android',
  'app-ios': 'Приложение в магазине для iOS / The app in the store for iOS',
  'authenticator-android': 'Приложение для кодов в магазине для Android / The authenticator in the store for Android',
  'authenticator-ios': 'Приложение для кодов в магазине для iOS / The authenticator in the store for iOS',
};

const makePage = (title: string) =>
  html`<!doctype html>
    <meta name="viewport" content="width=device-width" />
    <title>${title}</title>
    <h1
      style="font: 600 20px/32px sans-serif; margin: 64px auto; max-width: 480px; overflow-wrap: anywhere; padding: 0 24px"
    >
      ${title}
    </h1>`;

/** Stands for the operator's web site, the maps service, and the viewer of office documents. */
const routes = new Hono<Env>()
  .get('/maps/search/', (c) => c.html(makePage(`Карта / Map: ${c.req.query('query')}`)))
  .get('/maps/api/geocode/json', (c) => {
    const address = c.req.query('language') === 'ru' ? 'Речная набережная, 12' : '12 River Embankment';
    return c.json({ results: [{ formatted_address: address }] });
  })
  .get('/office', showDocument)
  .get('/:name', (c) => {
    const title = TITLES[c.req.param('name')];
    return title ? c.html(makePage(title)) : c.notFound();
  });

export const pages = new Topic({ open: { '/pages': routes } });
