import type { PhoneDialogs } from '../bridge/PhoneBridge';
import { DeviceOs } from '../base/DeviceOs';
import { translateMarkers } from '../text/translateMarkers';
import { DeviceBridge } from './DeviceBridge';

type Answer = () => void;
type TextAnswer = (text: string) => void;
type Buttons = readonly string[];

/** The delay lets a caller change the page right after asking and still get its dialog. */
const SHOW_AFTER_MS = 10;
const CONFIRMED = 1;
/** On Windows the position of a dialog depends on the page's layout. */
const WINDOWS_CLASS = 'windows8-fix-prompt-position';

/**
 * Shows alerts, confirmations and prompts in the phone's native dialogs, or else the browser's. Messages may contain
 * translation markers such as "{{title}}".
 */
export class ConfirmPluginClass {
  constructor(
    private readonly dialogs = (): PhoneDialogs | undefined =>
      DeviceBridge.isReady() ? globalThis.phoneBridge?.dialogs : undefined,
    private readonly page: Pick<Window, 'alert' | 'confirm' | 'prompt'> = window,
    private readonly isWindows = () => DeviceOs.os() === DeviceOs.TYPE_WINDOWS,
  ) {}

  alert(text: string): void {
    void this.ask(text, async (message, title, phone) => {
      if (phone) await phone.alert(message, title, 'OK');
      else this.page.alert(message);
    });
  }

  /** The first of `buttons` confirms. */
  confirm(text: string, onYes: Answer, onNo?: Answer): void;
  confirm(text: string, buttons: Buttons | undefined, onYes: Answer, onNo?: Answer): void;
  confirm(text: string, ...rest: unknown[]): void {
    const [buttons, onYes, onNo] = readArguments<Answer>(rest, ['{{confirm.yes}}', '{{confirm.no}}']);
    void this.ask(text, async (message, title, phone) => {
      const isYes = phone
        ? (await this.onWindows(phone.confirm(message, title, buttons))) === CONFIRMED
        : this.page.confirm(message);
      (isYes ? onYes : onNo)?.();
    });
  }

  /** The first of `buttons` submits the text. */
  prompt(text: string, onText: TextAnswer, onCancel?: Answer): void;
  prompt(text: string, buttons: Buttons | undefined, onText: TextAnswer, onCancel?: Answer): void;
  prompt(text: string, ...rest: unknown[]): void {
    const [buttons, onText, onCancel] = readArguments<TextAnswer>(rest, ['{{prompt.add}}', '{{prompt.cancel}}']);
    void this.ask(text, async (message, title, phone) => {
      const answer = await (phone
        ? this.onWindows(phone.prompt(message, title, buttons, '')).then(({ button, text: typed }) =>
            button === CONFIRMED ? typed : null,
          )
        : this.page.prompt(message, ''));
      if (answer === null) onCancel?.();
      else onText(answer);
    });
  }

  private async ask(
    text: string,
    show: (message: string, title: string, phone: PhoneDialogs | undefined) => Promise<void>,
  ): Promise<void> {
    await new Promise((resolve) => setTimeout(resolve, SHOW_AFTER_MS));
    await show(translateMarkers(text), translateMarkers('{{title}}'), this.dialogs());
  }

  private async onWindows<T>(answer: Promise<T>): Promise<T> {
    if (!this.isWindows()) return answer;
    document.body.classList.add(WINDOWS_CLASS);
    return answer.finally(() => document.body.classList.remove(WINDOWS_CLASS));
  }
}

function readArguments<Yes>(rest: unknown[], usual: Buttons): [buttons: Buttons, onYes: Yes, onNo?: Answer] {
  const [buttons, onYes, onNo] = typeof rest[0] === 'function' ? [undefined, ...rest] : rest;
  return [
    ((buttons as Buttons | undefined) ?? usual).map((each) => translateMarkers(each)),
    onYes as Yes,
    onNo as Answer,
  ];
}

export const ConfirmPlugin = new ConfirmPluginClass();
