import { NaturalSort } from '~/kernel/text/NaturalSort';
import type { Query } from '~/data/core/specification/Query';
import { SelectionImpl } from '~/data/core/specification/SelectionImpl';
import type { Project } from '~/entities/project/Project';

/** Pages through the works below a path. The phone's database has no natural sort, so all are read and sorted here. */
export class ProjectsOfflineSelection extends SelectionImpl<Project> {
  constructor(query: Pick<Query<Project>, 'getWhere' | 'getAncestrySpecification'>, path: string) {
    const specification = query.getAncestrySpecification(path);
    let reading: Promise<Project[]> | undefined;
    const readAll = () => (reading ??= query.getWhere(specification).then((all) => (NaturalSort(all, 'name'), all)));
    super(
      {
        async getWhere(_, { pagination } = {}) {
          const { offset = 0, limit = Infinity } = pagination ?? {};
          return (await readAll()).slice(offset, offset + limit);
        },
        count: async () => (await readAll()).length,
      },
      specification,
    );
  }
}
