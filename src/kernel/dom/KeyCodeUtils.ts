import { KeyCode } from './KeyCode';

const is = (expected: string) => (code: string) => code === expected;

export const KeyCodeUtils = {
  isEnter: is(KeyCode.ENTER),
  isArrowUp: is(KeyCode.ARROW_UP),
  isArrowDown: is(KeyCode.ARROW_DOWN),
  isSpace: is(KeyCode.SPACE),
  isKeyA: is(KeyCode.KeyA),
  isKeyC: is(KeyCode.KeyC),
  isKeyF: is(KeyCode.KeyF),
  isKeyK: is(KeyCode.KeyK),
  isKeyI: is(KeyCode.KeyI),
};
