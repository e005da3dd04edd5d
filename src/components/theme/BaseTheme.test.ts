import { getContrastRatio } from '@mui/material/styles';
import { expect, test } from 'vitest';
import { TaskState } from '~/vocabulary/TaskState';
import { ADDITIONAL_COLOR } from './colors/ADDITIONAL_COLOR';
import { AppColors } from './colors/AppColors';
import { BaseTheme } from './BaseTheme';
import { ThemeUtils } from './ThemeUtils';
import { translucentSurface } from './translucentSurface';

test.each([
  ['states.opened', AppColors.STATE_OPENED],
  ['primary.500', BaseTheme.palette.primary.main],
  ['primary', ''],
  ['#6B7280', ''],
  ['primary.unknown.main', ''],
  ['constructor.name', ''],
  ['', ''],
  [undefined, ''],
])('the colour of %j', (path, expected) => {
  expect(ThemeUtils.toThemeColor(BaseTheme, path)).toBe(expected);
});

test.each(Object.values(TaskState))('text in the colour of the state "%s" is legible on every surface', (state) => {
  const { whiteSurface, greySurface, background } = ADDITIONAL_COLOR;
  for (const surface of [whiteSurface, greySurface, background]) {
    expect(getContrastRatio(BaseTheme.palette.stateTexts[state], surface)).toBeGreaterThanOrEqual(4.5);
  }
});

test('shadows are soft, cast upwards on level 2 and stay the kit`s in between', () => {
  expect(BaseTheme.shadows).toHaveLength(25);
  expect(BaseTheme.shadows[0]).toBe('none');
  expect(BaseTheme.shadows[2]).toContain('0 -1px 2px rgb(51 51 51 / 4%)');
  expect(BaseTheme.shadows[10].replaceAll(' ', '')).toBe(
    '0px6px6px-3pxrgba(0,0,0,0.2),0px10px14px1pxrgba(0,0,0,0.14),0px4px18px3pxrgba(0,0,0,0.12)',
  );
});

test('a browser without translucent surfaces gets a filled one', () => {
  expect(translucentSurface(false).backgroundColor).toBe(BaseTheme.palette.background.default);
});
