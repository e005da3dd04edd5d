/**
 * With `LAG=300` in the environment, each request, answer and event is up to that many milliseconds late, each by its
 * own chance. An order that holds only by luck then breaks at once instead of once in a hundred runs.
 */
const MOST_MS = Number(process.env.LAG) || 0;

/** Most things are on time and a few very late, which mixes their order best. */
export async function lag(): Promise<void> {
  if (MOST_MS) await new Promise((resolve) => setTimeout(resolve, MOST_MS * Math.random() ** 3));
}

/** Delays calls of `send` as a slow socket would: in order, and calls made during one delay arrive together. */
export function lagging<Value>(send: (value: Value) => void): (value: Value) => void {
  if (!MOST_MS) return send;
  const waiting: Value[] = [];
  return (value) => {
    if (waiting.push(value) === 1) void lag().then(() => waiting.splice(0).forEach(send));
  };
}
