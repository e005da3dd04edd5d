import { KeyCodeUtils } from './KeyCodeUtils';

type KeyEvent = Pick<KeyboardEvent, 'key' | 'preventDefault'>;

export const KeyboardUtils = {
  /** Blurs the field when Enter is pressed. */
  handleEnter(event: KeyEvent, field: { readonly current: HTMLElement | null }): void {
    if (!KeyCodeUtils.isEnter(event.key)) return;
    event.preventDefault();
    field.current?.blur();
  },
};
