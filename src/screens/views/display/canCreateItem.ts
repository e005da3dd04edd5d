import { hookEvaluator } from '~/data/hooks/HookEvaluator';
import { FormHooks } from '~/entities/hook/FormHooks';
import { mayCreate } from '~/entities/hook/mayCreate';
import type { View } from '~/entities/view/View';

/** Whether the user may create an item of the view, which the view's form decides. */
export async function canCreateItem({ forCreate }: View): Promise<boolean> {
  if (!forCreate) return false;
  const [hooks] = await Promise.all([FormHooks.getHooks(forCreate.formId), hookEvaluator.start()]);
  return mayCreate(hooks);
}
