/*
 * Reads the comments of one task into React state and reads them again on each listed broadcast.
 * Reads can overlap, so each one takes a marker from a guard made for the current effect run, and
 * its result is stored only while that marker is the newest. A changed task or an unmount runs the
 * cleanup, which drops the guard and the listeners together.
 */
import { useEffect, useState } from 'react';
import { Broadcast } from '~/kernel/base/Broadcast';
import { latestOnly } from '~/kernel/values/latestOnly';
import { PathUtils } from '~/kernel/values/PathUtils';
import { logFailure } from '~/server/rest/logFailure';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import type { Comment } from '~/entities/comment/Comment';
import { CommentEvents } from '~/vocabulary/events/CommentEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { Task } from './CommentsSection';

const NAMESPACE = '.gallery-comments';
const EVENTS = [CommentEvents.onUpdated, CommentEvents.onDeleted, OnlineCheckEvents.online];

/** The comments of a task as the server has them, read again whenever one changes. */
export function useComments(task: Task | undefined): readonly Comment[] {
  const [comments, setComments] = useState<readonly Comment[]>([]);

  useEffect(() => {
    if (!task) return;
    const loads = latestOnly();
    const load = async () => {
      // Taken before the first await, so the order of the calls decides and not that of the
      // replies: if a second read starts while the first is pending, a late first reply is
      // ignored.
      const isNewest = loads.next();
      await awaitStartContexts();
      const query = DomainContextProvider.queryByType(ObjectType.COMMENT);
      const read = await query
        .getByParentPath(PathUtils.getEntityPath(task))
        .catch((failure: unknown) => logFailure('the comments could not be read', failure));
      // After a failure the variable holds what the catch handler returned, nothing to store, so
      // the former list stays. An empty array is truthy and does replace it.
      if (read && isNewest()) setComments(read);
    };
    void load();
    Broadcast.on(EVENTS, NAMESPACE, () => void load());
    return () => {
      loads.drop();
      Broadcast.off(NAMESPACE);
    };
  }, [task]);

  return comments;
}
