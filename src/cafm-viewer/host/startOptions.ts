import type { StartOptions } from '~/drawing-core/engine/EngineConfig';

/** How `initViewer` always starts the engine. */
export const startOptions: Omit<StartOptions, 'el'> = {
  indicators: { drawing: '.fenpoint-drawing-indicator' },
  groupEditColor: 'rgba(255, 255, 0, 0.4)',
  selectionFillColor: 'rgba(0, 255, 255, 0.4)',
  selectionFillType: 'dash-line',
  selectionLineJoin: 'round',
  selectionDetectType: 'detect-in-box',
  selectionStrokeColor: 'rgba(175, 175, 175, 0.8)',
  tooltip: { selectionColor: 'rgba(128, 128, 128, 0.5)', tools: { move: true } },
  lineRatio: 4,
  useSelectLastElement: true,
  usePriorityHover: true,
  usePlanLoadIndicator: true,
  globalStyles: { fillStyle: 'rgb(255,0,0)', strokeStyle: 'rgb(255,0,0)', lineWidth: 2 },
  tools: { defaultTool: 'move' },
};
