import { isPlainObject } from '~/kernel/values/objects/isPlainObject';
import { EmptyList } from '~/components/lists/EmptyList';

interface Props {
  /** The settings of the view. */
  settings?: Readonly<Record<string, unknown>>;
  /** The user has not yet chosen what the view is about. */
  isNothingSelected: boolean;
}

/** An organisation words the empty state of each of its views itself. Without its words the place stays empty. */
export function ViewEmptyList({ settings, isNothingSelected }: Props) {
  const texts = isPlainObject(settings?.emptyList) ? settings.emptyList : {};
  const entry = texts[isNothingSelected ? 'nothingSelected' : 'nothingFound'];
  if (!isPlainObject(entry)) return null;
  const { subtitle, text } = entry as { subtitle?: string; text?: string };
  return <EmptyList title={subtitle} message={text} style={{ padding: '48px 16px' }} />;
}
