import { translate } from '~/i18n/translate';
import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { makeLogger } from '~/kernel/base/makeLogger';
import { ServerCodesEvents } from '~/vocabulary/events/ServerCodesEvents';
import { ServerCodesTable } from './ServerCodesTable';

declare module '~/vocabulary/payloads' {
  interface Payloads {
    codeInfo: CodeInfo;
  }
}

type CodeMessages = Readonly<Record<string | number, string>>;
export type ServerCode = number | string | null | undefined;

/**
 * A failed response of the older request layer. `response` is '' if the body had none, and null if no body was read.
 */
export interface CodeInfo {
  code: ServerCode;
  url: string;
  response: unknown;
}

export interface ServerCodes {
  /** Returns the messages of a language, after registering `messages` if given. A second registration is refused. */
  (language: string, messages?: CodeMessages): CodeMessages | undefined;
  /** The user's text for a result code, or the fallback when the code has none. */
  process(code: ServerCode, fallback: string): string;
  /** Raises `ServerCodesEvents.onCode` for a failed response, then calls the `onSessionCheck` callback. */
  onCode(info: CodeInfo): void;
  onSessionCheck(check: (info: CodeInfo) => void): void;
}

const WRONG_CREDENTIALS = 101;

const logger = makeLogger('server-codes');

export function makeServerCodes(
  words: Pick<typeof translate, 'getCurrLang' | 'getTranslate'> = translate,
  bus: EventBus = Broadcast,
): ServerCodes {
  const languages = new Map<string, CodeMessages>(Object.entries(ServerCodesTable));
  let checkSession: ((info: CodeInfo) => void) | undefined;

  function messagesOf(language: string, messages?: CodeMessages): CodeMessages | undefined {
    if (messages && languages.has(language)) logger.error(`"${language}" already defined`);
    else if (messages) languages.set(language, messages);
    return languages.get(language);
  }

  return Object.assign(messagesOf, {
    process(code: ServerCode, fallback: string): string {
      const message = languages.get(words.getCurrLang())?.[code ?? ''];
      if (!message) return fallback;
      // With this code the server's own text is the number of attempts left.
      if (code === WRONG_CREDENTIALS && fallback) return message + words.getTranslate('login.attemptsLeft') + fallback;
      return message;
    },
    onCode(info: CodeInfo): void {
      bus.trig(ServerCodesEvents.onCode, info);
      checkSession?.(info);
    },
    onSessionCheck(check: (info: CodeInfo) => void): void {
      checkSession = check;
    },
  });
}

export const ServerCodes = makeServerCodes();
