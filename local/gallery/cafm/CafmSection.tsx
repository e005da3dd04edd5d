import { cafmEngine } from '~/cafm-viewer/engine/cafmFenPoint';
import type { StartOptions } from '~/drawing-core/engine/EngineConfig';
import type { Words } from '../../sheets/layers';
import { SheetView } from '../sheet/SheetView';

const FOLDERS: readonly (readonly [name: string, title: Words])[] = [
  ['cafm-1', ['Этаж 1', 'Floor 1']],
  ['cafm-2', ['Этаж 2', 'Floor 2']],
  ['cafm-3', ['Этаж 3', 'Floor 3']],
  ['cafm-1-damaged', ['Повреждённый чертёж', 'A damaged drawing']],
];

const OPTIONS: Omit<StartOptions, 'el'> = {
  tools: { defaultTool: 'move' },
  tooltip: { selectionColor: 'rgba(128, 128, 128, 0.5)', tools: { move: true } },
  groupEditColor: 'rgba(255, 255, 0, 0.4)',
  selectionFillColor: 'rgba(0, 255, 255, 0.4)',
  selectionFillType: 'dash-line',
  selectionLineJoin: 'round',
  selectionStrokeColor: 'rgba(175, 175, 175, 0.8)',
  lineRatio: 4,
  useSelectLastElement: true,
  usePriorityHover: true,
};

const getEngine = () => cafmEngine;

/** Drawings of a building in use, on the engine that shows them. */
export const CafmSection = () => <SheetView makeEngine={getEngine} options={OPTIONS} folders={FOLDERS} />;
