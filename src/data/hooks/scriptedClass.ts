import type { UserWithClaims } from '~/server/session/CurrentUser';
import { EntityWithHooks, type HookSource } from './EntityWithHooks';

type ScriptedClass<Dto extends object, Fields extends object> = abstract new (
  plain: Partial<Dto>,
  user: UserWithClaims,
  hooks?: readonly HookSource[],
) => EntityWithHooks<Dto> & Fields;

const readPath = (state: object, path: string): unknown =>
  path.split('.').reduce<unknown>((value, name) => (value as Record<string, unknown> | undefined)?.[name], state);

/**
 * The base of a class with hooks whose properties stand for paths of its state: a write to one asks the hooks first.
 */
export function scriptedClass<Dto extends object, Fields extends object>(
  paths: Readonly<Record<keyof Fields, string>>,
): ScriptedClass<Dto, Fields> {
  abstract class Scripted extends EntityWithHooks<Dto> {
    static {
      for (const [name, path] of Object.entries<string>(paths)) {
        Object.defineProperty(this.prototype, name, {
          enumerable: true,
          get(this: Scripted) {
            return readPath(this.content, path);
          },
          set(this: Scripted, value: unknown) {
            this.setValueByField(path, value);
          },
        });
      }
    }
  }
  return Scripted as unknown as ScriptedClass<Dto, Fields>;
}
