/*
 * Times how RootProjects finds the ids of the topmost projects in a flat list, against a loop that
 * compares each project with the root paths found so far.
 */
import { EventBus } from '~/kernel/base/EventBus';
import { RootProjects } from '~/entities/project/RootProjects';
import type { Bench } from '../Bench.ts';

const COUNT = 10_000;
/** A user of many separate sites. */
const ROOTS = 1000;

const projects = Array.from({ length: COUNT }, (_, index) => ({
  id: `p${index}`,
  ancestry: `/o:ORGANIZATION${index < ROOTS ? '' : `/p${index % ROOTS}:PROJECT`}`,
}));

export const rootProjects: Bench = {
  name: `the topmost of ${COUNT} projects`,
  run: () => new RootProjects({ getAll: () => Promise.resolve(projects) }, new EventBus('bench')).getRootIds(),
  baseline: {
    name: 'each compared with each root',
    run() {
      const paths: string[] = [];
      for (const { id, ancestry } of projects) {
        // Works because the roots come first in the list. The :PROJECT ending keeps p1 from also
        // matching p10.
        if (!paths.some((path) => ancestry.startsWith(path))) paths.push(`${ancestry}/${id}:PROJECT`);
      }
      return paths;
    },
  },
};
