/*
 * Lets one walk through projects, folders and plans of the older store, and archive, restore or
 * mark them as favourites. The address says which item is open, and useStoreList reads what lies
 * below it. The rows keep no state of their own: an action changes the store, whose events make
 * the hook read again and so render the page anew. Favourites, issue counts and the archive mode
 * are read from the store during that render.
 */
import { endSession } from '~/kernel/ports/endSession';
import type { RequestFailure } from '~/server/rest/RequestFailure';
import { RequestUtils } from '~/server/rest/RequestUtils';
import { RestService } from '~/server/rest/RestService';
import { ArchiveServiceClass } from '~/data/rest/ArchiveServiceClass';
import { FavoriteCollection } from '~/offline-store/collections/FavoriteCollection';
import { ProjectsCount } from '~/offline-store/collections/ProjectsCount';
import type { StoreItem } from '~/offline-store/storage/StoreItem';
import { AppStore } from '~/offline-store/store/AppStore';
import { Route } from '~/page-framework/router/Route';
import { ObjectType } from '~/vocabulary/ObjectType';
import { StoreMode } from '~/vocabulary/StoreMode';
import { placeTypes } from '../places/placeTypes';
import { t } from '../t';
import { useRouteKey } from '../useRouteKey';
import { useStoreList } from './useStoreList';
import '../gallery.css';
import '../places/places.css';
import './store.css';

const { PROJECT, FOLDER, PLAN, USER } = ObjectType;

const showFailure = (failure: RequestFailure) => RequestUtils.showRequestError(failure, failure.message);

/** The address names the project and the folder, as that of the project pages does. */
function enter(item?: StoreItem, projectId?: string): void {
  // Project 7 gives /pj=7, and folder 3 inside it gives /pj=7/fd=3. A folder therefore needs the
  // project's id as well, while a project uses its own. Without an item the address goes back to
  // the list of projects.
  const place = item?.type === FOLDER ? `/pj=${projectId}/fd=${item.id}` : `/pj=${item?.id}`;
  Route.pushState(`/gallery/section=store${item ? place : ''}`);
}

/** The project tree as the older store holds it, with its archive. */
export function StoreSection() {
  const projectId = useRouteKey('pj');
  const folderId = useRouteKey('fd');
  // An open folder wins over its project. With neither in the address the parent id is undefined,
  // which asks for the topmost level.
  const list = useStoreList(folderId ?? projectId, folderId ? FOLDER : PROJECT);
  // Read straight from the store, not from React state. The button stays right because
  // useStoreList listens to the mode events and sets a new list after them.
  const isArchiveShown = AppStore.isRestoreMode();

  return (
    <div className="gallery places store">
      <header>
        <nav aria-label={t('Путь', 'Path')}>
          <button onClick={() => enter()}>{t('Объекты', 'Projects')}</button>
          {list?.trail.map((item) => (
            <button key={item.id} onClick={() => enter(item, projectId)}>
              {item.name as string}
            </button>
          ))}
        </nav>
        <button
          aria-pressed={isArchiveShown}
          onClick={() => AppStore.setMode(isArchiveShown ? StoreMode.MAIN : StoreMode.RESTORE)}
        >
          {t('Показывать архив', 'Show the archive')}
        </button>
        <button onClick={() => endSession()}>{t('Выйти', 'Log out')}</button>
      </header>
      <section aria-busy={!list}>
        <ul>
          {list?.items.map((item) => (
            <Row key={item.id} item={item} onOpen={() => enter(item, projectId)} />
          ))}
        </ul>
        {list && !list.items.length && <p>{t('Здесь пока пусто.', 'Nothing here yet.')}</p>}
      </section>
    </div>
  );
}

function describe({ id, type, archivedDate, archiveInitiator }: StoreItem): string {
  // The type must be a key of placeTypes, or this throws.
  const parts = [t(...placeTypes[type!]!.title)];
  if (archivedDate) {
    // The lookup is synchronous and may find no user; the name is then an empty string, which the
    // filter at the end drops together with its separator.
    const user = AppStore.getEntitySync({ id: archiveInitiator as string | undefined, type: USER });
    parts.push(t('в архиве', 'archived'), (user?.name as string | undefined) ?? '');
  } else if (type === PROJECT) {
    parts.push(`${t('замечаний', 'issues')}: ${ProjectsCount.getTotalCount(id)}`);
  }
  return parts.filter(Boolean).join(' · ');
}

function Row({ item, onOpen }: { item: StoreItem; onOpen: () => void }) {
  const { id, type = '', archivedDate } = item;
  const name = item.name as string;
  // Asserts that the item's type has an archive function in placeTypes, so a type added to the
  // list needs one too. Failures are caught here and in restore, since the button does not wait
  // for either promise.
  const archive = () => placeTypes[type]!.archive!([id]).catch(showFailure);
  const restore = () => new ArchiveServiceClass(new RestService()).restore([id], type).catch(showFailure);

  // Plans have nothing to open, folders cannot be favourites, and an archived item loses its
  // favourite button until it is restored.
  return (
    <li aria-label={name} className={archivedDate ? 'archived' : undefined}>
      <span>{name}</span>
      <small>{describe(item)}</small>
      <div className="actions">
        {type !== PLAN && <button onClick={onOpen}>{t('Открыть', 'Open')}</button>}
        {type !== FOLDER && !archivedDate && (
          <button
            aria-pressed={FavoriteCollection.isExist(id, type)}
            onClick={() => FavoriteCollection.changeState(id, type)}
          >
            {t('Избранное', 'Favourite')}
          </button>
        )}
        <button onClick={() => void (archivedDate ? restore() : archive())}>
          {archivedDate ? t('Восстановить', 'Restore') : t('В архив', 'Archive')}
        </button>
      </div>
    </li>
  );
}
