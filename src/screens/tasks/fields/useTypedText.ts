import { useEffect, useEffectEvent, useState } from 'react';
import { askBeforeLeaving } from '~/kernel/dom/askBeforeLeaving';

interface TypedText {
  text: string;
  onChange: (text: string) => void;
  /**
   * Forgets what was typed and returns it, or returns undefined if that would change nothing. `replaced` is what
   * somebody else has written meanwhile.
   */
  leave: () => { edited: string; replaced: string } | undefined;
}

/**
 * The text of a field that is saved when it is left. What the user has typed stays while others change the value, which
 * must already include what this user has sent. A page that is closed leaves no field, so the browser asks first.
 */
export function useTypedText(value: string): TypedText {
  const [typed, setTyped] = useState<{ text: string; over: string }>();
  // Text that was changed and changed back is no edit, even if a colleague has written meanwhile.
  const edit = typed && typed.text !== typed.over && typed.text !== value ? typed.text : undefined;
  const hasEdit = useEffectEvent(() => edit !== undefined);
  useEffect(() => askBeforeLeaving(() => hasEdit()), []);
  return {
    text: typed?.text ?? value,
    onChange: (text) => setTyped({ text, over: typed?.over ?? value }),
    leave() {
      setTyped(undefined);
      if (edit === undefined) return undefined;
      return { edited: edit, replaced: value.trim() === typed?.over.trim() ? '' : value };
    },
  };
}
