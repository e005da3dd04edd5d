import { format, getDefaultOptions, setDefaultOptions } from 'date-fns';
import { expect, onTestFinished, test } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { TranslateEvents } from '~/vocabulary/events/TranslateEvents';
import { followDateLocale } from './followDateLocale';

test('months are named in the language of the app', () => {
  const options = { ...getDefaultOptions() };
  onTestFinished(() => setDefaultOptions({ locale: undefined, ...options }));
  followDateLocale();
  const monthIn = (language: string) => {
    Broadcast.trig(TranslateEvents.onLangSet, language);
    return format(new Date(2024, 4, 1), 'MMMM');
  };
  expect(['ru', 'en', 'he'].map(monthIn)).toEqual(['мая', 'May', 'May']);
});
