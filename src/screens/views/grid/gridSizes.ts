/** Each further column needs a width of the scrolling element, px. */
const COLUMN_WIDTHS = [600, 1000, 1400];

const FEWEST_IMAGES = 3;
/** The number of pictures in a card of each hundred px. Other widths have the fewest. */
const IMAGES_BY_HUNDREDS: Readonly<Record<number, number>> = { 4: 4, 5: 5, 7: 6, 8: 7, 9: 8 };

export const getColumnCount = (width: number): number => 1 + COLUMN_WIDTHS.filter((minimum) => width >= minimum).length;

export const getImageCount = (width: number): number => IMAGES_BY_HUNDREDS[Math.floor(width / 100)] ?? FEWEST_IMAGES;
