/** In one step where the list is shown by a page: each step draws. */
export function appendRows<View>(
  view: View[] & { pushList?: (rows: readonly View[]) => void },
  rows: readonly View[],
): void {
  if (!rows.length) return;
  if (view.pushList) view.pushList(rows);
  else for (const row of rows) view.push(row);
}
