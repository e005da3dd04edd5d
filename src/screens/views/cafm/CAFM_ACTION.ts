/** What the user can do on a drawing. */
export const CAFM_ACTION = {
  MOVE: 'move',
  CURSOR: 'cursor',
  DELETE: 'delete',
  IMAGE: 'image',
  ARROW: 'arrow',
  LINE: 'line',
  BOX: 'box',
  CIRCLE: 'circle',
  CROSS: 'cross',
  PEN: 'pen',
  POLYGON: 'polygon',
  TEXT: 'text',
} as const;

type Action = (typeof CAFM_ACTION)[keyof typeof CAFM_ACTION];

/** The actions that stay selected until another one is. */
export type CafmToolId = Exclude<Action, typeof CAFM_ACTION.DELETE>;
