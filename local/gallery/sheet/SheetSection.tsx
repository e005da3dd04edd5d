import { useEffect, useRef, useState } from 'react';
import { coreComponents } from '~/drawing-core/engine/coreComponents';
import { createEngine } from '~/drawing-core/engine/createEngine';
import type { Engine } from '~/drawing-core/engine/Engine';
import { EngineEvents } from '~/drawing-core/engine/EngineEvents';
import { coreParts } from '~/drawing-core/parts/coreParts';
import { t } from '../t';
import { floorPlan } from './floorPlan';
import './sheet.css';

const ROOMS = 1800;

/** Pans and zooms, until a tool does. */
function followGestures({ bus, drawing }: Engine): void {
  const { mouse } = EngineEvents;
  let isMoving = false;
  bus.on(mouse.tapmove, () => {
    if (!isMoving) drawing.doMoveStart();
    isMoving = true;
    drawing.doMove();
  });
  bus.on(mouse.tapend, () => {
    if (isMoving) drawing.doMoveStop();
    isMoving = false;
  });
  bus.on([mouse.wheelstart, mouse.pitchstart], () => drawing.doScaleStart());
  bus.on([mouse.wheel, mouse.pitch], () => drawing.doScale());
  bus.on([mouse.wheelstop, mouse.pitchstop], () => drawing.doScaleStop());
}

function openPlan(engine: Engine): number {
  const startedAt = performance.now();
  const params = { hover: false, layerGroup: 'drawings' };
  const parts = floorPlan(ROOMS).map((figure) =>
    engine.parts.make('font' in figure ? 'text' : 'figure', figure, params)!,
  );
  engine.elements.setElements(parts);
  engine.api.fitToScreen().then(() => {
    document.querySelector('.sheet-time')!.textContent = `${Math.round(performance.now() - startedAt)} ms`;
  });
  return parts.length;
}

/** A generated plan on the engine, to be moved by hand. */
export function SheetSection() {
  const host = useRef<HTMLDivElement>(null);
  const scale = useRef<HTMLOutputElement>(null);
  const [count, setCount] = useState(0);
  const [engine] = useState(() =>
    createEngine({ logPrefix: 'gallery:', components: coreComponents, parts: coreParts, sheetPath: () => '/' }),
  );

  useEffect(() => {
    engine.start({ el: host.current!, indicators: { scale: scale.current! } });
    followGestures(engine);
    setCount(openPlan(engine));
    Object.assign(window, { galleryEngine: engine });
    return () => {
      engine.stop();
      engine.bus.clean();
    };
  }, [engine]);

  return (
    <div className="sheet-section">
      <header>
        <a href="#">{t('Назад', 'Back')}</a>
        <span>
          {count.toLocaleString()} {t('фигур', 'figures')}, <span className="sheet-time" />
        </span>
        <output ref={scale} />
        <button onClick={() => engine.api.fitToScreen()}>{t('Весь план', 'Whole plan')}</button>
      </header>
      <div className="sheet-host" ref={host} />
    </div>
  );
}
