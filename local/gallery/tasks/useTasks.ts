/*
 * Reads tasks for a choice, along with the organisations to offer as a filter, and repeats this
 * when task events arrive. Both lists come from one read and are set together. The old result
 * stays in place while a new one is read, so undefined means that nothing has been loaded yet.
 */
import { useEffect, useState } from 'react';
import { Broadcast } from '~/kernel/base/Broadcast';
import { debounce } from '~/kernel/values/debounce';
import { latestOnly } from '~/kernel/values/latestOnly';
import { showFailure } from '~/server/rest/showFailure';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { Sort } from '~/data/core/Sort';
import { SpecificationBuilder } from '~/data/core/SpecificationBuilder';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import type { Task } from '~/entities/task/Task';
import { ProjectTaskEvents } from '~/vocabulary/events/ProjectTaskEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { TaskFilterType } from '~/vocabulary/TaskFilterType';

const NAMESPACE = '.gallery-tasks';
/**
 * At most 50 tasks are returned, the latest created first.
 */
const NEWEST = { pagination: { limit: 50 }, sort: Sort.dsc('createdDate') };

export interface Choice {
  state: string;
  search: string;
  authorOrganization: string;
}

export interface Listed {
  tasks: Task[];
  authorOrganizations: { id: string; name?: string }[];
}

async function read({ state, search, authorOrganization }: Choice): Promise<Listed> {
  // The contexts must have started before the query is asked for on the next line.
  await awaitStartContexts();
  const query = DomainContextProvider.queryByType(ObjectType.TASK);
  const wanted = new SpecificationBuilder().field('state').equals(state);
  // The calls add to the same builder, so an empty search or organisation simply leaves its
  // condition out.
  if (search) wanted.field('titleOrCode').equals(search);
  if (authorOrganization) wanted.field('ownerOrg').equals(authorOrganization);
  // Not narrowed by the choice: otherwise picking one organisation could remove the others from
  // the select.
  const everywhere = new SpecificationBuilder().field('parentPath').startWith('/').asSpecification();
  const [tasks, authorOrganizations] = await Promise.all([
    query.findWhereWithParentPath('/', wanted.asSpecification(), NEWEST),
    query.getItemsForFilter(TaskFilterType.AUTHOR_ORGANIZATION, everywhere),
  ]);
  return { tasks, authorOrganizations };
}

/** The newest tasks of a choice, read again whenever a task has changed. */
export function useTasks({ state, search, authorOrganization }: Choice): Listed | undefined {
  const [listed, setListed] = useState<Listed>();

  useEffect(() => {
    const loads = latestOnly();
    const load = async () => {
      const isNewest = loads.next();
      try {
        const found = await read({ state, search, authorOrganization });
        if (isNewest()) setListed(found);
      } catch (failure) {
        // A failure of an outdated read is dropped like its result, so the user is not told about
        // a choice already left.
        if (isNewest()) showFailure(failure);
      }
    };
    const loadSoon = debounce(load, 100);
    // The first read starts at once; the delay of 100 ms serves for bursts of events.
    void load();
    Broadcast.on(Object.values(ProjectTaskEvents), NAMESPACE, () => loadSoon());
    return () => {
      // After this a read still under way counts as outdated, whether it succeeds or fails.
      loads.drop();
      loadSoon.stop();
      Broadcast.off(NAMESPACE);
    };
  }, [state, search, authorOrganization]);

  return listed;
}
