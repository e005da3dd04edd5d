type AnyFunction = (...args: never[]) => unknown;

export type Port<F extends AnyFunction> = F & {
  /** Sets the implementation. Returns a function that restores the previous one, for tests. */
  fill(real: F): () => void;
};

/**
 * Declares a function whose implementation lies in a room that the caller may not import. `boot/` supplies it with
 * `fill`; until then, calls go to `before`.
 */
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
