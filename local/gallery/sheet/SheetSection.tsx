import { createEngine } from '~/drawing-core/engine/createEngine';
import { planProfile } from '~/viewer/planProfile';
import type { Words } from '../../sheets/layers';
import { sheetKinds } from '../../sheets/sheetKinds';
import { SheetView } from './SheetView';
import { toolOptions } from './toolOptions';

const FOLDERS: readonly (readonly [name: string, title: Words])[] = [
  ...Object.entries(sheetKinds).map(([name, { title }]) => [name, title] as const),
  ['rooms-100', ['100 помещений', '100 rooms']],
  ['rooms-1000', ['1000 помещений', '1,000 rooms']],
  ['damaged', ['Повреждённый лист', 'A damaged sheet']],
];

function makeEngine() {
  const engine = createEngine(planProfile);
  // Nobody here could keep the tasks.
  engine.tools.getTool('tasks')?.visible(false);
  return engine;
}

/** An engine of the plan's kind. */
export const SheetSection = () => <SheetView makeEngine={makeEngine} options={toolOptions} folders={FOLDERS} />;
