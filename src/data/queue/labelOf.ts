const MAX_LENGTH = 60;

/** The text that identifies a command in a notice: the item's name, its title or its text. */
export function labelOf(data: unknown): string {
  const { name, title, text } = data as Readonly<Record<string, unknown>>;
  const label = [name, title, text].find((value) => typeof value === 'string' && value) as string | undefined;
  return label && label.length > MAX_LENGTH ? `${label.slice(0, MAX_LENGTH)}…` : (label ?? '');
}
