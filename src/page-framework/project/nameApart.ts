import { TimeProcessor } from '~/kernel/dates/TimeProcessor';
import { translate } from '~/i18n/translate';
import { ProjectsCollection } from '~/offline-store/project-tree/ProjectsCollection';

interface Place {
  id: string;
  type?: string;
  parentId?: string | null;
  name?: string;
  createdDate?: unknown;
}

/**
 * The name of a place. The works of a schedule that is imported anew have the names of the former ones: the date tells
 * them apart.
 */
export function nameApart(
  { id, type, parentId, name = '', createdDate }: Place,
  siblings: readonly Place[] = ProjectsCollection.getChildren(parentId ?? ''),
): string {
  const isRepeated = siblings.some((other) => other.name === name && other.id !== id && other.type === type);
  const time = isRepeated && TimeProcessor.format(createdDate as number | undefined, 'dd.mm.yyyy h:m');
  return time ? `${name}, ${translate.getTranslate('project.works.added', time)}` : name;
}
