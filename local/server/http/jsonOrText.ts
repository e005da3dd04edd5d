import { checkDepth } from '../state/checkDepth.ts';

/** The value of a JSON text; any other text stands for itself. */
export function jsonOrText(text: string): unknown {
  try {
    return checkDepth(JSON.parse(text));
  } catch (error) {
    if (error instanceof SyntaxError) return text;
    throw error;
  }
}
