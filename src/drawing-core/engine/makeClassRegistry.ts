import type { EngineLogger } from '../utils/EngineLogger';

/** Returns the class of a name, after registering `added` if given. A registered class is never replaced. */
export type ClassRegistry<Class> = (name: string, added?: Class) => Class | undefined;

/** `kind` says in the log what the classes are. */
export function makeClassRegistry<Class>(
  logger: EngineLogger,
  kind: string,
  first: Readonly<Record<string, Class>>,
): ClassRegistry<Class> {
  const classes = new Map(Object.entries(first));
  return (name, added) => {
    const known = classes.get(name);
    if (added && known) logger.error(`trying to register defined ${kind}`, name);
    else if (added) classes.set(name, added);
    else if (!known) logger.error(`trying to get not defined ${kind}`, name);
    return classes.get(name);
  };
}
