import { onTestFinished, vi } from 'vitest';
import { notify } from '~/kernel/ports/notify';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { PermissionCollection } from '~/access/PermissionCollection';
import { Project } from '~/entities/project/Project';

/** A project for a test, whose id is its name. Without a parent it lies in an organisation. */
export const project = (name: string, parent?: Project, fields: object = {}): Project =>
  EntityMapper.toDomainEntity(Project, {
    id: name,
    name,
    ancestry: parent ? PathUtils.getEntityPath(parent) : '/o:ORGANIZATION',
    ...fields,
  });

/** Until the test ends, these projects exist and the user has these policies by path. Returns the notices shown. */
export function setPlaces(policies: Readonly<Record<string, readonly string[]>>, projects: readonly Project[] = []) {
  const notices: string[] = [];
  const below = (path: string) => projects.filter(({ ancestry }) => ancestry === path);
  const query = {
    getById: async (id: string) => projects.find((each) => each.id === id),
    getByIds: async (ids: readonly string[] = []) => projects.filter(({ id }) => ids.includes(id)),
    getRootProjects: async () => below('/o:ORGANIZATION'),
    getSelectionByAncestry: (path: string) => ({ limit: () => ({ getItems: async () => below(path) }) }),
  };
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue(query as never);
  vi.spyOn(PermissionCollection, 'getResultPolicyByPath').mockImplementation(
    (path) => new Set(Object.entries(policies).flatMap(([top, names]) => (path.startsWith(top) ? names : []))),
  );
  onTestFinished(notify.fill((_, key) => void notices.push(key)));
  onTestFinished(() => void vi.restoreAllMocks());
  return { notices, query };
}
