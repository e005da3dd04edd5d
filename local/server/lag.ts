/**
 * With `LAG=300` in the environment, each request, answer and event is up to that many milliseconds late, each by its own chance.
 * An order that holds only by luck then breaks at once instead of once in a hundred runs.
 */
const MOST_MS = Number(process.env.LAG) || 0;

/** Most things are on time and a few very late, which mixes their order best. */
export async function lag(): Promise<void> {
  if (MOST_MS) await new Promise((resolve) => setTimeout(resolve, MOST_MS * Math.random() ** 3));
}

/** Makes the calls of a function late, but keeps their order, as a socket does. */
export function lagging<Value>(send: (value: Value) => void): (value: Value) => void {
  if (!MOST_MS) return send;
  let former: Promise<unknown> = Promise.resolve();
  return (value) => void (former = Promise.all([former, lag()]).then(() => send(value)));
}
