import { observer } from 'mobx-react-lite';
import { createElement } from 'react';
import { renderRoot } from '~/components/root/renderRoot';
import { CustomForm } from '~/screens/forms/custom-form/CustomForm';
import type { ShownForm } from '~/screens/forms/custom-form/ShownForm';
import { FormSession } from '~/screens/forms/session/FormSession';
import type { ScriptedItem } from '~/screens/forms/session/ScriptedItem';

/** Opens the form as its dialog does. Returns the time from a key to the frame that shows the letter. */
export async function openTypedForm(item: ScriptedItem, form: ShownForm): Promise<() => Promise<number>> {
  const session = new FormSession();
  session.receive(item, form);
  const Dialog = observer(() =>
    createElement(CustomForm, {
      formSchema: session.form!,
      formData: session.item!.data as Record<string, unknown>,
      onChange: (changed) => session.changeData(changed),
      onSubmit: () => {},
      className: session.hasChanges ? 'changed' : undefined,
    }),
  );
  const place = document.body.appendChild(document.createElement('div'));
  renderRoot(place, createElement(Dialog));
  const find = () => place.querySelector<HTMLInputElement>('input[type=text]:enabled');
  while (!find()) await new Promise(requestAnimationFrame);
  return async () => {
    const input = find()!;
    const requests = performance.getEntriesByType('resource').length;
    input.focus();
    const length = input.value.length;
    const startedAt = performance.now();
    document.execCommand('insertText', false, 'a');
    await new Promise(requestAnimationFrame);
    await new Promise((painted) => setTimeout(painted));
    const time = performance.now() - startedAt;
    if (input.value.length !== length + 1) throw new Error('the letter is not shown');
    if (performance.getEntriesByType('resource').length !== requests) throw new Error('a key has sent a request');
    return time;
  };
}
