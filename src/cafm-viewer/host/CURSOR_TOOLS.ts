/** The tools by the names under which hosts know them. */
export const CURSOR_TOOLS = {
  ZoomWindow: 'zoom-to',
  Pan: 'move',
  Select: 'select',
  LabelEdit: 'groupEdit',
  DrawPolygon: 'anno-polygon',
  DrawBox: 'anno-box',
  DrawText: 'anno-text',
  DrawCloud: 'anno-cloud',
  DrawArrow: 'anno-arrow',
  DrawCircle: 'anno-circle',
  DrawCross: 'anno-cross',
  DrawLine: 'anno-line',
  DrawPen: 'anno-pen',
  DrawImage: 'anno-image',
} as const;

export type CursorMode = keyof typeof CURSOR_TOOLS;
