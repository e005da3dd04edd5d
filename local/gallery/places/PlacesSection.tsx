/*
 * Shows one level of the tree of projects, folders, plans and sheets, with a form for changes on
 * each row. The open place is local state: `usePlaces` turns it into the trail, the children and
 * the favourites, and opening a row or a step of the trail replaces it. Changes go to the entity
 * controllers and are not written into the list here; the list follows when `usePlaces` reads
 * again. A move takes two steps: a project is remembered, then dropped in the place that is open
 * at that moment.
 */
import { type FormEvent, useState } from 'react';
import { PathUtils } from '~/kernel/values/PathUtils';
import { translate } from '~/i18n/translate';
import type { RequestFailure } from '~/server/rest/RequestFailure';
import { RequestUtils } from '~/server/rest/RequestUtils';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { ApplicationState } from '~/access/ApplicationState';
import { ObjectType } from '~/vocabulary/ObjectType';
import { t } from '../t';
import { type Place, placeTypes } from './placeTypes';
import { usePlaces } from './usePlaces';
import '../gallery.css';
import './places.css';

/**
 * Turns a failed action into a message on the screen instead of passing the error on, so whatever
 * follows `await run(...)` also runs after a failure. The action is called inside the `try`, so an
 * error thrown before it returns a promise is caught as well.
 */
async function run(action: () => Promise<unknown> | undefined): Promise<void> {
  try {
    await action();
  } catch (failure) {
    RequestUtils.showRequestError(failure, (failure as RequestFailure).message);
  }
}

const projects = () => DomainContextProvider.controllerByType(ObjectType.PROJECT);

/** Walks through projects, folders, plans and sheets, and takes every change that the entities offer. */
export function PlacesSection() {
  const [open, setOpen] = useState<Place>();
  // The project waiting to be dropped. It survives walking to other places, which is how a
  // destination is found.
  const [moved, setMoved] = useState<Place>();
  // Undefined until the open place has been read, which also marks the section as busy and holds
  // back the move button.
  const listed = usePlaces(open);
  // The last step of the trail is the open place as just read, with its present name. At the top
  // the trail is empty and this is undefined.
  const here = listed?.trail.at(-1);
  // Projects can be created or dropped only at the top or inside another project.
  const isInProjects = !open || open.type === ObjectType.PROJECT;

  // Keeps the app's current project and folder in step with the open place. Both ids come from its
  // path, and a type absent from the path gives null, so going back to the top clears both.
  function enter(place?: Place): void {
    const { project = null, folder = null } = PathUtils.getLastIdsByTypes(place && PathUtils.getEntityPath(place));
    ApplicationState.setCurrentProjectId(project);
    ApplicationState.setCurrentFolderId(folder);
    setOpen(place);
  }

  async function drop(): Promise<void> {
    // The button that calls this is drawn only while `moved` is set, hence the assertion. An
    // undefined `here` stands for the top level.
    await run(() => projects().moveItems([moved!], here));
    // Reached after a failed move too, so the project has to be picked again to retry.
    setMoved(undefined);
  }

  return (
    <div className="gallery places">
      <header>
        <nav aria-label={t('Путь', 'Path')}>
          <button onClick={() => enter()}>{t('Объекты', 'Projects')}</button>
          {listed?.trail.map((place) => (
            <button key={place.id} onClick={() => enter(place)}>
              {place.name}
            </button>
          ))}
        </nav>
      </header>
      <section aria-busy={!listed}>
        {moved && listed && isInProjects && (
          <p className="moved">
            {moved.name}
            <button className="primary" onClick={() => void drop()}>
              {t('Переместить сюда', 'Move here')}
            </button>
          </p>
        )}
        <ul>
          {listed?.places.map((place) => (
            <Row
              key={`${place.id} ${place.name}`}
              place={place}
              isFavorite={listed.favorites.has(PathUtils.getEntityPath(place))}
              onOpen={enter}
              onMove={setMoved}
            />
          ))}
        </ul>
        {listed && !listed.places.length && <p>{t('Здесь пока пусто.', 'Nothing here yet.')}</p>}
        {open?.type !== ObjectType.PLAN && <Adding isProjectOffered={isInProjects} isFolderOffered={Boolean(open)} />}
      </section>
    </div>
  );
}

interface RowProps {
  place: Place;
  /**
   * Found by looking up the place's path, not its id, among the favourites.
   */
  isFavorite: boolean;
  onOpen: (place: Place) => void;
  /**
   * Only remembers the place; nothing moves until it is dropped.
   */
  onMove: (place: Place) => void;
}

/** Made anew when the name has changed: what the server says replaces what was typed. */
function Row({ place, isFavorite, onOpen, onMove }: RowProps) {
  const [name, setName] = useState(place.name ?? '');
  // `place.type` must be a key of `placeTypes`, or this destructuring throws.
  const { title, children, rename, archive } = placeTypes[place.type]!;
  const path = PathUtils.getEntityPath(place);

  const save = (event: FormEvent) => {
    // Without this the browser would submit the form itself and reload the page.
    event.preventDefault();
    void run(() => rename(place.id, name));
  };
  // Returns the controller's result, so that `run` can wait for it and show a failure.
  const mark = () => {
    const favorites = DomainContextProvider.controllerByType(ObjectType.FAVORITE);
    return isFavorite ? favorites.remove(path) : favorites.addToFavorites(path);
  };

  return (
    <li aria-label={place.name}>
      <form onSubmit={save}>
        <input aria-label={t('Имя', 'Name')} value={name} onChange={(event) => setName(event.target.value)} />
        {name !== place.name && <button className="primary">{t('Сохранить', 'Save')}</button>}
      </form>
      <small>
        {[t(...title), place.statusMessage && translate.getTranslate(place.statusMessage)].filter(Boolean).join(' · ')}
      </small>
      <div className="actions">
        {children.length > 0 && <button onClick={() => onOpen(place)}>{t('Открыть', 'Open')}</button>}
        {place.type !== ObjectType.SHEET && (
          <button aria-pressed={isFavorite} onClick={() => void run(mark)}>
            {t('Избранное', 'Favourite')}
          </button>
        )}
        {place.type === ObjectType.PROJECT && (
          <>
            <button onClick={() => onMove(place)}>{t('Переместить', 'Move')}</button>
            <button onClick={() => void projects().cloneItems([place.id], true)}>{t('Копировать', 'Copy')}</button>
          </>
        )}
        {archive && <button onClick={() => void run(() => archive([place.id]))}>{t('В архив', 'Archive')}</button>}
      </div>
    </li>
  );
}

function Adding({ isProjectOffered, isFolderOffered }: { isProjectOffered: boolean; isFolderOffered: boolean }) {
  const [name, setName] = useState('');

  // `name` is the text at the moment of the click, `typed` the text when the request has ended.
  // Click with `A` and the field empties; go on to type `AB` meanwhile and `AB` stays.
  async function add(create: () => Promise<unknown>): Promise<void> {
    await run(create);
    // The next name may have been begun meanwhile.
    setName((typed) => (typed === name ? '' : typed));
  }

  return (
    <div className="adding">
      <input
        placeholder={t('Новое название', 'New name')}
        aria-label={t('Новое название', 'New name')}
        value={name}
        onChange={(event) => setName(event.target.value)}
      />
      {isProjectOffered && (
        <button disabled={!name} onClick={() => void add(() => projects().createItem(name))}>
          {t('Создать объект', 'Add project')}
        </button>
      )}
      {isFolderOffered && (
        <button
          disabled={!name}
          onClick={() => void add(() => DomainContextProvider.controllerByType(ObjectType.FOLDER).addNewFolder(name))}
        >
          {t('Создать папку', 'Add folder')}
        </button>
      )}
    </div>
  );
}
