type AnyFunction = (...args: never[]) => unknown;

export type Port<F extends AnyFunction> = F & {
  /** Supplies the real function; returns one that puts the former back, for tests. */
  fill(real: F): () => void;
};

/** A function that a room needs and a room below it supplies. `boot/` fills it; until then `before` answers. */
export function port<F extends AnyFunction>(before: F): Port<F> {
  let current = before;
  const call = (...args: never[]) => current(...args);
  return Object.assign(call as F, {
    fill(real: F) {
      const former = current;
      current = real;
      return () => {
        current = former;
      };
    },
  });
}
