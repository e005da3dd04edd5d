/** Lets only the newest run of an operation take effect: answers may arrive in any order. */
export function latestOnly(): { next(): () => boolean; drop(): void } {
  let newest = 0;
  return {
    next() {
      const run = ++newest;
      return () => run === newest;
    },
    drop() {
      newest++;
    },
  };
}
