/*
 * Shows the comments of one task and takes new ones. useComments supplies the list for the task,
 * while comments written here are also kept in local state, and the page shows as waiting those
 * whose ids the list lacks. So a comment moves from the waiting ones to the others once its id
 * appears in the list, with no step that removes it from written.
 */
import { type FormEvent, useEffect, useState } from 'react';
import { Broadcast } from '~/kernel/base/Broadcast';
import { BaseApiService } from '~/server/rest/BaseApiService';
import { RestService } from '~/server/rest/RestService';
import { showFailure } from '~/server/rest/showFailure';
import { useOnline } from '~/server/session/useOnline';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import type { Comment } from '~/entities/comment/Comment';
import type { EntityRef } from '~/vocabulary/EntityRef';
import { CommandQueueEvents } from '~/vocabulary/events/CommandQueueEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { t } from '../t';
import { useComments } from './useComments';
import '../gallery.css';

export interface Task extends Required<EntityRef> {
  title: string;
}

const NAMESPACE = '.gallery-written-comments';
const tasks = new BaseApiService<Task>(new RestService(), '/task');

/** Takes comments on a task, with and without a connection. */
export function CommentsSection() {
  const [task, setTask] = useState<Task>();
  const [text, setText] = useState('');
  const [written, setWritten] = useState<readonly Comment[]>([]);
  const comments = useComments(task);
  const isOnline = useOnline();

  // Asks again when the connection changes, so a task missed while offline can still be found. A
  // failed request is ignored and leaves the present task in place.
  useEffect(() => {
    void tasks.getItems({ limit: 1 }).then(
      ([first]) => setTask(first),
      () => {},
    );
  }, [isOnline]);
  useEffect(() => {
    Broadcast.on(CommandQueueEvents.noAccess, NAMESPACE, (refusedId) => {
      // The waiting comments are derived from written, so a refused one has to be taken out here,
      // or it would stay marked as waiting.
      setWritten((former) => former.filter(({ id }) => id !== refusedId));
    });
    return () => void Broadcast.off(NAMESPACE);
  }, []);

  const sent = new Set(comments.map(({ id }) => id));
  // With c1 and c2 written and c1 already in the list, c2 is left. This also keeps one comment
  // from being drawn twice.
  const waiting = written.filter(({ id }) => !sent.has(id));

  async function write(event: FormEvent): Promise<void> {
    event.preventDefault();
    // Text of nothing but spaces is refused; other text is sent as typed, without trimming.
    if (!task || !text.trim()) return;
    // The field is emptied before the waiting starts. The text of this closure still holds the
    // submitted words, which the failure branch puts back.
    setText('');
    try {
      await awaitStartContexts();
      const comment = await DomainContextProvider.controllerByType(ObjectType.COMMENT).createComment(task, text);
      setWritten((former) => [...former, comment]);
    } catch (failure) {
      setText(text);
      showFailure(failure);
    }
  }

  return (
    <div className="gallery">
      <header>
        <h1 className="title">{task?.title}</h1>
        <span className={isOnline ? 'connection online' : 'connection'}>
          {isOnline ? t('На связи', 'Online') : t('Нет связи', 'Offline')}
        </span>
      </header>
      <main>
        <section aria-label={t('Комментарии', 'Comments')}>
          <ul>
            {comments.map((comment) => (
              <li key={comment.id}>{comment.text}</li>
            ))}
            {waiting.map((comment) => (
              <li key={comment.id}>
                {comment.text}
                <small>{t('Ждёт отправки', 'Waiting to be sent')}</small>
              </li>
            ))}
          </ul>
          <form onSubmit={(event) => void write(event)}>
            <label>
              {t('Новый комментарий', 'New comment')}
              <input value={text} onChange={(event) => setText(event.target.value)} />
            </label>
            <button className="primary" disabled={!task || !text.trim()}>
              {t('Отправить', 'Send')}
            </button>
          </form>
        </section>
      </main>
    </div>
  );
}
