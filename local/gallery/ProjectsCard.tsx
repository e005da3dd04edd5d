/*
 * Loads the projects that the logged-in user may see and lists them as an indented, searchable
 * tree. A load starts on mounting, on a change of user, on an online event and from the button;
 * its sorted result goes to state, and rendering filters that by name and then arranges what is
 * left into a tree. Loads may overlap, so a shared guard decides which answer may still reach the
 * screen.
 */
import { useCallback, useEffect, useState } from 'react';
import { Broadcast } from '~/kernel/base/Broadcast';
import { NaturalSort } from '~/kernel/text/NaturalSort';
import { PathUtils } from '~/kernel/values/PathUtils';
import { latestOnly } from '~/kernel/values/latestOnly';
import { MorphWord } from '~/i18n/MorphWord';
import { useTexts } from '~/i18n/useTexts';
import { BaseApiService } from '~/server/rest/BaseApiService';
import type { RequestFailure } from '~/server/rest/RequestFailure';
import { RequestUtils } from '~/server/rest/RequestUtils';
import { RestService } from '~/server/rest/RestService';
import { CurrentUser } from '~/server/session/CurrentUser';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { t } from './t';

interface Project {
  id: string;
  name: string;
  ancestry: string;
}

const ONLINE_LISTENER = '.gallery-projects';
const resource = new BaseApiService<Project>(new RestService(), '/project');
const parentOf = ({ ancestry }: Project) => PathUtils.getLastIdByType(ancestry, 'project');

interface Row extends Project {
  depth: number;
}

/** Puts each project behind its parent; one whose parent the user may not see stands at the top. */
function asTree(projects: readonly Project[]): Row[] {
  const ids = new Set(projects.map(({ id }) => id));
  // Depth-first: a row is followed by its whole branch before its next sibling. With a, its child
  // b and b's child c, the depths are 0, 1 and 2, which the list indents by 0, 24 and 48 pixels.
  const withChildren = (project: Project, depth: number): Row[] => [
    { ...project, depth },
    ...projects.filter((child) => parentOf(child) === project.id).flatMap((child) => withChildren(child, depth + 1)),
  ];
  return projects.filter((project) => !ids.has(parentOf(project) ?? '')).flatMap((project) => withChildren(project, 0));
}

/** Finds a word in all its forms. */
const isFound = ({ name }: Project, search: string) =>
  MorphWord(name.toLowerCase()).includes(MorphWord(search.trim().toLowerCase()));

/** Made anew for each user. */
export function ProjectsCard() {
  const [projects, setProjects] = useState<readonly Project[]>([]);
  const [search, setSearch] = useState('');
  const [loads] = useState(latestOnly);
  const text = useTexts();
  const userId = CurrentUser.getUserId();

  const load = useCallback(async () => {
    const isNewest = loads.next();
    try {
      const read = await resource.getItems();
      // Sorts in place, before the state is set; asTree filters without reordering, so siblings
      // keep this order.
      NaturalSort(read, 'name');
      // Asked after the wait, because by then a later load or the cleanup may have made this
      // answer outdated.
      if (isNewest()) setProjects(read);
    } catch (failure) {
      if (isNewest()) RequestUtils.showRequestError(failure, (failure as RequestFailure).message);
    }
  }, [loads]);

  useEffect(() => {
    if (!userId) return;
    void load();
    Broadcast.on(OnlineCheckEvents.online, ONLINE_LISTENER, () => void load());
    return () => {
      loads.drop();
      Broadcast.off(ONLINE_LISTENER);
    };
  }, [userId, load, loads]);

  // The search comes before the tree, so a match whose parent does not match moves to the top at
  // depth 0 instead of vanishing with it.
  const found = asTree(projects.filter((project) => isFound(project, search)));
  return (
    <section aria-label={t('Объекты', 'Projects')}>
      <h2>{t('Объекты', 'Projects')}</h2>
      {userId ? (
        <>
          <label>
            {text('common.search')}
            <input type="search" value={search} onChange={(event) => setSearch(event.target.value)} />
          </label>
          {search && !found.length && <p>{text('common.nothingFound')}</p>}
          <ul>
            {found.map((project) => (
              <li key={project.id} style={{ paddingLeft: project.depth * 24 }}>
                {project.name}
              </li>
            ))}
          </ul>
          <button onClick={() => void load()}>{t('Обновить', 'Reload')}</button>
        </>
      ) : (
        <p>{t('Войдите, чтобы увидеть объекты.', 'Log in to see the projects.')}</p>
      )}
    </section>
  );
}
