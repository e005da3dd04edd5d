const MAX_LENGTH = 60;

/** The words by which a user knows what was written: a name, a title or the text itself. */
export function labelOf(data: unknown): string {
  const { name, title, text } = data as Readonly<Record<string, unknown>>;
  const label = [name, title, text].find((value) => typeof value === 'string' && value) as string | undefined;
  return label && label.length > MAX_LENGTH ? `${label.slice(0, MAX_LENGTH)}…` : (label ?? '');
}
