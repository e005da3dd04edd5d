import { entityClass } from '~/data/core/entity/entityClass';
import { type Field, list, text } from '~/data/core/entity/fields';
import { TypedIdentifiable } from '~/data/core/entity/TypedIdentifiable';
import { type HookFunction, hookEvaluator } from '~/data/hooks/HookEvaluator';
import type { HOOK_TYPE } from '~/vocabulary/HOOK_TYPE';
import { ObjectType } from '~/vocabulary/ObjectType';

/** A rule of a form, which the server supplies as the text of a function. */
export class Hook extends entityClass(ObjectType.HOOK, TypedIdentifiable, {
  title: text,
  function: text,
  hookType: text as Field<HOOK_TYPE>,
  /** The id of the form whose instances it scripts; without one it scripts nothing. */
  form: text,
  tags: list(),
}) {
  /** Compiles the text, which the evaluator remembers. Throws if the text is not an expression. */
  hook(): HookFunction {
    return hookEvaluator.compile(this.function ?? '');
  }
}
