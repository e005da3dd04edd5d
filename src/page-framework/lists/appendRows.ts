/** Uses `pushList` if the array is bound to a template, because every single `push` would redraw. */
export function appendRows<View>(
  view: View[] & { pushList?: (rows: readonly View[]) => void },
  rows: readonly View[],
): void {
  if (!rows.length) return;
  if (view.pushList) view.pushList(rows);
  else for (const row of rows) view.push(row);
}
