import type { StartOptions } from '~/drawing-core/engine/EngineConfig';

/** How the tools behave and look on this page. */
export const toolOptions = {
  tools: { defaultTool: 'move' },
  tooltip: { tools: { move: true } },
  useAutoClearSelection: true,
  selectionStrokeColor: 'rgba(47, 93, 138, 0.55)',
  lineRatio: 3,
} satisfies Partial<StartOptions>;
