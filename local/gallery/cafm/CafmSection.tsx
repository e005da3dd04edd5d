/*
 * Offers a page for trying the building viewer: pick a drawing, start or stop the viewer, call its
 * operations and read what came back. The viewer and its log live in useViewer. A click on a
 * control works out the arguments, copies the call into the form and runs it, and the form can
 * then send an edited version again. Choosing a drawing calls LoadDrawing directly and leaves the
 * form as it is. The controls that call the viewer are disabled while there is none.
 */
import { useRef, useState } from 'react';
import { StorageHelper } from '~/kernel/storage/StorageHelper';
import { type Folder, FolderSelect } from './FolderSelect';
import { t } from '../t';
import { type Control, controls } from './controls';
import { PlanBeside } from './PlanBeside';
import { useViewer } from './useViewer';
import './cafm.css';

const FOLDERS: readonly Folder[] = [
  ['cafm-1', ['Этаж 1', 'Floor 1']],
  ['cafm-2', ['Этаж 2', 'Floor 2']],
  ['cafm-3', ['Этаж 3', 'Floor 3']],
  ['cafm-1-damaged', ['Повреждённый чертёж', 'A damaged drawing']],
  ['cafm-1-incomplete', ['Неполный чертёж', 'An incomplete drawing']],
  ['cafm-1-lost', ['Потерянный чертёж', 'A lost drawing']],
];

/**
 * The language mark goes right after the floor number: when t gives its first word, cafm-1-damaged
 * becomes cafm-1-ru-damaged, otherwise the name stays as it is.
 */
const toUrl = (folder: string) =>
  StorageHelper.toStorageUrl(`sheets/${folder.replace(/^cafm-\d+/, (floor) => floor + t('-ru', ''))}`);

/** The call that the user can change and repeat. */
interface Asked {
  operation: Control['operation'];
  /**
   * JSON text of an array whose elements become the operation's arguments.
   */
  args: string;
}

/** Embeds the viewer of buildings like a page of another system, with a control for each of its operations. */
export function CafmSection() {
  const place = useRef<HTMLDivElement>(null);
  // Kept in state for a stable identity: useViewer starts the viewer anew when the options object
  // changes, so a fresh object on each render would start it over and over.
  const [options] = useState(() => ({
    width: '100%',
    height: '100%',
    documentUrl: toUrl(FOLDERS[0]![0]),
    imageSendingUrl: new URL('cafm/pictures', document.baseURI).href,
  }));
  const { viewer, lines, start, stop, clear, call } = useViewer(place, options);
  const [hasPlan, setHasPlan] = useState(false);
  const [asked, setAsked] = useState<Asked>({ operation: 'LoadDrawing', args: JSON.stringify([options.documentUrl]) });

  function use({ operation, args }: Control): void {
    // Arguments are computed at the click, from the viewer's present state. A viewer exists by
    // then, because the buttons sit in a fieldset that is disabled without one.
    const values = args?.(viewer!) ?? [];
    setAsked({ operation, args: JSON.stringify(values, undefined, 1) });
    call(operation, values);
  }

  return (
    <div className="cafm-section">
      <header>
        <a href="#">{t('Назад', 'Back')}</a>
        <FolderSelect
          label={t('Чертёж', 'Drawing')}
          folders={FOLDERS}
          disabled={!viewer}
          onChoose={(name) => call('LoadDrawing', [toUrl(name)])}
        />
        <button onClick={viewer ? stop : start}>{viewer ? t('Остановить', 'Stop') : t('Запустить', 'Start')}</button>
        <label>
          <input type="checkbox" checked={hasPlan} onChange={({ target }) => setHasPlan(target.checked)} />
          {t('План рядом', 'A plan beside it')}
        </label>
      </header>
      <div className="cafm-drawings">
        <div className="cafm-place">
          <div ref={place} />
        </div>
        {hasPlan && <PlanBeside />}
      </div>
      <aside>
        <form
          onSubmit={(event) => {
            // Without this the browser would submit the form itself and reload the page.
            event.preventDefault();
            call(asked.operation, JSON.parse(asked.args) as unknown[]);
          }}
        >
          <label>
            {asked.operation}
            <textarea
              rows={4}
              spellCheck={false}
              value={asked.args}
              onChange={({ target }) => setAsked({ ...asked, args: target.value })}
            />
          </label>
          <button disabled={!viewer}>{t('Вызвать', 'Call')}</button>{' '}
          <button type="button" onClick={clear}>
            {t('Очистить', 'Clear')}
          </button>
        </form>
        <ol role="log" aria-label={t('События', 'Events')}>
          {lines.map((line, index) => (
            <li key={lines.length - index}>{line}</li>
          ))}
        </ol>
        <div className="cafm-controls">
          {controls.map(([title, group]) => (
            <fieldset key={title[1]} disabled={!viewer}>
              <legend>{t(...title)}</legend>
              {group.map((control) => (
                <button key={control.title ?? control.operation} onClick={() => use(control)}>
                  {control.title ?? control.operation}
                </button>
              ))}
            </fieldset>
          ))}
        </div>
      </aside>
    </div>
  );
}
