import { defineNamespace } from '~/i18n/defineNamespace';
import type { ScreenText } from '~/i18n/Words';

export const CHECKBOARD_REQUEST_TRANSLATOR_NAMESPACE = 'checkboard';

/** Shown in Russian in both languages. */
const russian = (text: string): ScreenText => [text, null];

export const words = defineNamespace(CHECKBOARD_REQUEST_TRANSLATOR_NAMESPACE, {
  checkboard: {
    rejected: russian('Не принято'),
    contractor: russian('Подрядчик'),
    admin: russian('Администратор'),
    helperText: {
      firstText: russian('Горизонтальное перемещение'),
      secondText: russian('Shift + Scroll'),
    },
    confirmCloseWithChanges: russian('Вы уверены, что хотите сбросить внесённые изменения?'),
    updateError: russian('Не удалось обновить'),
    noBoards: ['Шахматок пока нет', 'There are no checkboards yet'],
    noCells: ['В этой шахматке ничего нет', 'There is nothing on this checkboard'],
  },
});
