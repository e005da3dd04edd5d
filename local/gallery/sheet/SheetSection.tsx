/*
 * Shows one sheet at a time on a drawing engine, with a header of controls above it and a cover
 * for loading and failure. The open folder lives in the address rather than in React state: the
 * picker writes the route key, and useRouteKey brings it back as the next render's folder. A new
 * folder stops the engine, starts it again and lets useSheet load into it. The start effect stands
 * before the useSheet call because React runs a component's effects in the order of their calls,
 * and the load needs a started engine.
 */
import WarningIcon from '@mui/icons-material/WarningAmber';
import { useEffect, useRef, useState } from 'react';
import { RouteCommander } from '~/page-framework/router/RouteCommander';
import { createEngine } from '~/drawing-core/engine/createEngine';
import { planProfile } from '~/viewer/planProfile';
import { sheetKinds } from '../../sheets/sheetKinds';
import { t } from '../t';
import { useRouteKey } from '../useRouteKey';
import { type Folder, FolderSelect } from './FolderSelect';
import { toolOptions } from './toolOptions';
import { useSheet } from './useSheet';
import './sheet.css';

const KEY = 'folder';

/** Any other folder of the server opens by the address: `#/gallery/section=sheet/folder=rooms-300`. */
const FOLDERS: readonly Folder[] = [
  ...Object.entries(sheetKinds).map(([name, { title }]) => [name, title] as const),
  ['rooms-100', ['100 помещений', '100 rooms']],
  ['rooms-1000', ['1000 помещений', '1,000 rooms']],
  ['damaged', ['Повреждённый лист', 'A damaged sheet']],
];

function makeEngine() {
  // The engine is built here but not started; that waits for the host element in the effect below.
  const engine = createEngine(planProfile);
  // Nobody here could keep the tasks.
  engine.tools.getTool('tasks')?.visible(false);
  return engine;
}

/** The local server's sheets on an engine of the plan's kind, to be moved by hand. */
export function SheetSection() {
  const host = useRef<HTMLDivElement>(null);
  const scale = useRef<HTMLOutputElement>(null);
  // The function is passed, not called: React then uses it for the initial state, while
  // makeEngine() would build a spare engine at every render.
  const [engine] = useState(makeEngine);
  const folder = useRouteKey(KEY) ?? FOLDERS[0]![0];

  // As in the app, each sheet has a run of its own.
  useEffect(() => {
    // Refs are set before effects run, and both elements are rendered whatever the loading state,
    // so the two assertions hold. Moving either one under a condition would break them.
    engine.start({ ...toolOptions, el: host.current!, indicators: { scale: scale.current! } });
    Object.assign(window, { galleryEngine: engine });
    return () => engine.stop();
  }, [engine, folder]);
  const { percent, drawn, hasFailed, isIncomplete, retry } = useSheet(engine, folder);

  return (
    <div className="sheet-section">
      <header>
        <a href="#">{t('Назад', 'Back')}</a>
        <FolderSelect
          label={t('Лист', 'Sheet')}
          folders={FOLDERS}
          value={folder}
          onChoose={(name) => RouteCommander.setKey(KEY, name)}
        />
        {drawn && (
          <span className="sheet-time">
            {t('Фигур', 'Figures')}: {drawn.figures.toLocaleString(t('ru', 'en'))} · {drawn.ms} {t('мс', 'ms')}
          </span>
        )}
        <output ref={scale} />
        <button onClick={() => engine.api.fitToScreen()}>{t('Весь план', 'Whole plan')}</button>
      </header>
      <div className="sheet-host" ref={host} />
      {isIncomplete && (
        <div className="sheet-warning" role="alert">
          <WarningIcon fontSize="small" />
          <p>{t('Часть листа не загрузилась', 'Part of the sheet is missing')}</p>
          <button onClick={retry}>{t('Повторить', 'Try again')}</button>
        </div>
      )}
      {!drawn && (
        <div className="sheet-cover">
          {hasFailed ? (
            <>
              <p role="alert">{t('Не удалось загрузить лист', 'The sheet could not be loaded')}</p>
              <button onClick={retry}>{t('Повторить', 'Try again')}</button>
            </>
          ) : (
            <progress aria-label={t('Загрузка', 'Loading')} max={100} value={percent} />
          )}
        </div>
      )}
    </div>
  );
}
