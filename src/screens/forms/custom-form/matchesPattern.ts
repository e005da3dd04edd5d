import { hookEvaluator } from '~/data/hooks/HookEvaluator';

const toFunctionText = (pattern: string) => `(text) => {
  const pattern = ${JSON.stringify(pattern)};
  let expression;
  try {
    expression = new RegExp(pattern, 'u');
  } catch {
    expression = new RegExp(pattern);
  }
  return expression.test(text);
}`;

/**
 * Asks the script engine, which has a time limit: in the page, `^(a+)+$` and a long text would hang for good. A pattern
 * that is invalid or takes too long counts as none, or the form could never be submitted.
 */
export function matchesPattern(text: string, pattern: string): boolean {
  try {
    return Boolean(hookEvaluator.compile(toFunctionText(pattern))(text));
  } catch {
    return true;
  }
}
