import type { MiddlewareHandler } from 'hono';

/** For the files of a build, which never change: each is read and compressed once. */
export function keepInMemory(): MiddlewareHandler {
  const kept = new Map<string, { body: ArrayBuffer; headers: [string, string][] }>();
  return async (c, next) => {
    if (c.req.method !== 'GET' || c.req.header('Range')) return next();
    const key = `${c.req.header('Accept-Encoding')} ${c.req.path}`;
    const file = kept.get(key);
    if (file) return new Response(file.body, file);
    await next();
    if (c.res.status === 200) kept.set(key, { body: await c.res.clone().arrayBuffer(), headers: [...c.res.headers] });
  };
}
