/** The element in the title bar of a cell's dialog in which the status of the cell is chosen. */
export const CHECKBOARD_CELL_ID = 'checkboard-cell-id';
