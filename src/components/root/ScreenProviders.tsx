import type { ReactNode } from 'react';
import { enUS, ruRU } from '@mui/material/locale';
import { createTheme, ThemeProvider } from '@mui/material/styles';
import { AdapterDateFns } from '@mui/x-date-pickers/AdapterDateFns';
import { LocalizationProvider } from '@mui/x-date-pickers/LocalizationProvider';
import { enUS as enPickers, ruRU as ruPickers } from '@mui/x-date-pickers/locales';
import { enGB, ru } from 'date-fns/locale';
import { translate } from '~/i18n/translate';
import { useTexts } from '~/i18n/useTexts';
import { BaseTheme } from '../theme/BaseTheme';

const textsOf = ({ components }: typeof enPickers) => components.MuiLocalizationProvider.defaultProps.localeText;

const LANGUAGES = {
  ru: { theme: createTheme(BaseTheme, ruRU), dates: ru, pickers: textsOf(ruPickers) },
  en: { theme: createTheme(BaseTheme, enUS), dates: enGB, pickers: textsOf(enPickers) },
};

/** Provides the theme, the date locale and the component library's texts, in the app's language. */
export function ScreenProviders({ children }: { children: ReactNode }) {
  useTexts();
  const { theme, dates, pickers } = translate.getCurrLang() === 'ru' ? LANGUAGES.ru : LANGUAGES.en;
  return (
    <ThemeProvider theme={theme}>
      <LocalizationProvider dateAdapter={AdapterDateFns} adapterLocale={dates} localeText={pickers}>
        {children}
      </LocalizationProvider>
    </ThemeProvider>
  );
}
