/*
 * Shows sheets on an engine that the caller describes by a factory, start options and a list of
 * folders. The address holds the open folder, so choosing one in the select sets the route key,
 * and the render that follows restarts the engine and has useSheet load the folder. Loading state
 * then decides between the progress bar, the failure message and the warning about missing parts.
 * The engine's start effect must come before the useSheet call, as effects run in the order they
 * are called.
 */
import WarningIcon from '@mui/icons-material/WarningAmber';
import { useEffect, useRef, useState } from 'react';
import { RouteCommander } from '~/page-framework/router/RouteCommander';
import type { Engine } from '~/drawing-core/engine/Engine';
import type { StartOptions } from '~/drawing-core/engine/EngineConfig';
import type { Words } from '../../sheets/layers';
import { t } from '../t';
import { useRouteKey } from '../useRouteKey';
import { useSheet } from './useSheet';
import './sheet.css';

const KEY = 'folder';

interface SheetViewProps {
  makeEngine: () => Engine;
  /**
   * Keep one object between renders: the start effect compares it by identity, so a fresh literal
   * would stop and start the engine at each render. The host element is left out because the view
   * supplies its own.
   */
  options: Omit<StartOptions, 'el'>;
  /** Any other folder of the server opens by the address: `#/gallery/section=sheet/folder=rooms-300`. */
  folders: readonly (readonly [name: string, title: Words])[];
}

/** The local server's sheets on an engine, to be moved by hand. */
export function SheetView({ makeEngine, options, folders }: SheetViewProps) {
  const host = useRef<HTMLDivElement>(null);
  const scale = useRef<HTMLOutputElement>(null);
  // The factory is read for the first render alone; passing another one later has no effect on a
  // mounted view.
  const [engine] = useState(makeEngine);
  // The list must hold at least one folder, since its first name is the fallback when the address
  // has no key.
  const folder = useRouteKey(KEY) ?? folders[0]![0];

  // As in the app, each sheet has a run of its own.
  useEffect(() => {
    engine.start({ ...options, el: host.current!, indicators: { scale: scale.current! } });
    Object.assign(window, { galleryEngine: engine });
    return () => engine.stop();
  }, [engine, folder, options]);
  const { percent, drawn, hasFailed, isIncomplete, retry } = useSheet(engine, folder);

  return (
    <div className="sheet-section">
      <header>
        <a href="#">{t('Назад', 'Back')}</a>
        <select
          aria-label={t('Лист', 'Sheet')}
          value={folder}
          onChange={({ target }) => RouteCommander.setKey(KEY, target.value)}
        >
          {!folders.some(([name]) => name === folder) && <option>{folder}</option>}
          {folders.map(([name, title]) => (
            <option key={name} value={name}>
              {t(...title)}
            </option>
          ))}
        </select>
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
