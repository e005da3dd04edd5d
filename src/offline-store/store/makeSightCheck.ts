import { Acl } from '~/access/Acl';
import { rightOf } from '~/access/rightOf';
import { isObjectType, ObjectType } from '~/vocabulary/ObjectType';
import { ProjectEntries } from '../project-tree/ProjectEntries';
import { TREE_KINDS } from '../project-tree/TREE_KINDS';
import { MainCollections } from './MainCollections';

interface Moved {
  id: string;
  type: string;
}

const CHECKED = new Set<string>([...TREE_KINDS, ObjectType.TASK]);
/** These stay when they lead to something that may be read. */
const WAYS = new Set<string>([ObjectType.PROJECT, ObjectType.FOLDER]);

const isLost = ({ id, type }: Moved) =>
  isObjectType(type) && MainCollections.getEntity(id, type) && !Acl.hasAccess(rightOf(type, 'read'), id, type);

/** The answer takes items that have moved. Those that the user may not read at their new place leave a moment later. */
export function makeSightCheck(drop: (lost: Moved[]) => void): (item: Moved) => void {
  const moved: Moved[] = [];
  const checkSoon = ProjectEntries.makePruning(() => {
    const lost = moved.splice(0).filter(isLost);
    if (!lost.length) return;
    drop(lost.filter(({ type }) => !WAYS.has(type)));
    ProjectEntries.removeProjectsWithNoAccess();
  });
  return (item) => {
    if (!CHECKED.has(item.type)) return;
    moved.push(item);
    checkSoon();
  };
}
