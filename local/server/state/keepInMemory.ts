import type { MiddlewareHandler } from 'hono';

/** For the files of a build, which never change: each is read and compressed once. */
export function keepInMemory(): MiddlewareHandler {
  const kept = new Map<string, { accepted?: string; body: ArrayBuffer; headers: [string, string][] }>();
  return async (c, next) => {
    if (c.req.method !== 'GET' || c.req.header('Range')) return next();
    // One entry a file: with the header in the key, a client could fill the memory by varying it.
    const accepted = c.req.header('Accept-Encoding');
    const file = kept.get(c.req.path);
    if (file && file.accepted === accepted) return new Response(file.body, { headers: file.headers });
    await next();
    if (c.res.status !== 200) return;
    kept.set(c.req.path, { accepted, body: await c.res.clone().arrayBuffer(), headers: [...c.res.headers] });
  };
}
