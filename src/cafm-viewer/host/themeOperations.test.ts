/*
 * Checks that themes and background colors reach the figures of the named objects and can be
 * cleared again. Tests repeat their calls with the same records, because a record changed by the
 * first round would spoil the second.
 */
import { expect, test } from 'vitest';
import type { CafmHost } from './CafmHost';
import { openTestHost } from './openTestHost.testing';

async function open() {
  const opened = openTestHost();
  await opened.viewer.LoadDrawing('/floor');
  return opened;
}

/** The themes of an object by their shares, and its background. */
function themesOf({ helpers }: CafmHost, id: string) {
  // Joins the shares and the background into one text, such as "0 30"; an object with neither
  // gives an empty one.
  const [figure] = helpers.getFiguresFromObjIds([id]);
  return [figure!.themes()?.map(({ percentage }) => percentage), figure!.themeBgColor()].flat().join(' ').trim();
}

test('themes are given to objects, any number of times from the same record', async () => {
  const { cafm, viewer } = await open();
  const theme = { foreground: 'red', objects: ['hall', 'desk', 'unknown'] };
  const lone = { foreground: 'blue', percentage: 30, objects: ['hall'] };
  for (let round = 0; round < 2; round++) {
    await viewer.ThemeObjects([theme, lone]);
    // The hall has both themes, and a theme without a percentage counts as 0. The unknown object
    // is passed over.
    expect(['hall', 'desk', 'office'].map((id) => themesOf(cafm, id))).toEqual(['0 30', '0', '']);
    await viewer.ClearAllThemes();
  }
  await viewer.ThemeObjects(theme);
  await viewer.SetBackgroundColor({ color: [0, 0, 255], objects: ['hall'] }, { color: 'red', objects: ['desk'] });
  await viewer.ClearThemes(['desk', 'unknown']);
  // Clearing the desk takes its background along with its theme, while the hall keeps both.
  expect(['hall', 'desk'].map((id) => themesOf(cafm, id))).toEqual(['0 rgb(0,0,255)', '']);
});

test('proportional themes lie in the order of their numbers; one that is shared covers all its objects', async () => {
  const { cafm, viewer } = await open();
  const shared = { foreground: 'red', percentage: 20 };
  const named = { _id: 'floor', foreground: 'green', percentage: 40 };
  const entries = [
    { object: 'hall', themes: [{ ...named }, { foreground: 'blue', percentage: 30 }, shared] },
    { object: 'office', themes: [shared, { ...named }] },
    { object: 'unknown', themes: [shared] },
  ];
  for (let round = 0; round < 2; round++) {
    await viewer.ThemeObjectsProportional(entries);
    // The blue theme gets number 2 and the shared one 3, while the named one has a text as its key
    // and so comes last: 30, 20, 40.
    expect(['hall', 'office'].map((id) => themesOf(cafm, id))).toEqual(['30 20 40', '20 40']);
  }
  const [hall, office] = cafm.helpers.getFiguresFromObjIds(['hall', 'office']);
  // Both objects hold the very same theme, not two equal ones.
  expect(hall!.themes()![1]).toBe(office!.themes()![0]);
  expect(entries[0]!.themes[1]).toEqual({ foreground: 'blue', percentage: 30 });
});
