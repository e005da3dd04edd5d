const MAX_LENGTH = 60;

/**
 * The text that identifies a command in a notice: the item's name, its title or its text. Many issues have only a
 * description.
 */
export function labelOf(data: unknown): string {
  const { name, title, text, description } = data as Readonly<Record<string, unknown>>;
  const texts = [name, title, text, description].filter((value) => typeof value === 'string');
  const label = texts.find(Boolean);
  return label && label.length > MAX_LENGTH ? `${label.slice(0, MAX_LENGTH)}…` : (label ?? '');
}
