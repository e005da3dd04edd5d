/** An entry of a row's menu. The view adds its text and icon. */
export interface RowAction<Row> {
  kind: 'download' | 'archive' | 'delete' | 'cancel';
  run: (row: Row) => unknown;
}
