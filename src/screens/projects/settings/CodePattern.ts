import { translate } from '~/i18n/translate';

const STORED_TOKEN = '[CODE]';

/** The pattern of task numbers. Where the number goes, it holds a token, which users see in their language. */
export const CodePattern = {
  getToken: (): string => `{${translate.getTranslate('project.settings.codePattern')}}`,

  toShown: (stored?: string | null): string => (stored ?? '').replaceAll(STORED_TOKEN, CodePattern.getToken),
  toStored: (shown: string): string => shown.replaceAll(CodePattern.getToken(), STORED_TOKEN),

  /** The key of what is wrong with a typed pattern. A work without one takes that of its parent. */
  findFault(shown: string, isRoot: boolean): string | undefined {
    if (shown.includes(CodePattern.getToken()) || (!shown && !isRoot)) return undefined;
    return isRoot ? 'project.settings.codeRootError' : 'project.settings.codeError';
  },

  /** A caret inside the token is moved to the token's start or end, in the direction in which it was moving. */
  stepOverToken(shown: string, caret: number, isBackwards: boolean): number {
    const token = CodePattern.getToken();
    const start = shown.lastIndexOf(token, caret - 1);
    const end = start + token.length;
    if (start < 0 || caret === start || caret >= end) return caret;
    return isBackwards ? start : end;
  },
};
