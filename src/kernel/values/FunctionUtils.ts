type Step = (value: never) => unknown;

/** Functions made of functions. */
export const FunctionUtils = {
  /** Applies the last function first. */
  compose:
    <T, R>(...steps: readonly Step[]) =>
    (value: T): R =>
      steps.reduceRight<unknown>((result, step) => step(result as never), value) as R,
  unite:
    <Args extends unknown[]>(...functions: readonly ((...args: Args) => unknown)[]) =>
    (...args: Args): void => {
      for (const each of functions) each(...args);
    },
  identity: <T>(value: T): T => value,
  noop: (): void => {},
  createConstGetter:
    <T>(value: T) =>
    (): T =>
      value,
  and:
    <Args extends unknown[]>(...tests: readonly ((...args: Args) => unknown)[]) =>
    (...args: Args): boolean =>
      tests.every((test) => test(...args)),
  or:
    <Args extends unknown[]>(...tests: readonly ((...args: Args) => unknown)[]) =>
    (...args: Args): boolean =>
      tests.some((test) => test(...args)),
  alwaysTrue: (): true => true,
  alwaysFalse: (): false => false,
};
