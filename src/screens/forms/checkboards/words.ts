import { defineNamespace } from '~/i18n/defineNamespace';

export const CHECKBOARD_REQUEST_TRANSLATOR_NAMESPACE = 'checkboard';

export const words = defineNamespace(CHECKBOARD_REQUEST_TRANSLATOR_NAMESPACE, {
  checkboard: {
    rejected: ['Не принято', 'Not accepted'],
    contractor: ['Подрядчик', 'Contractor'],
    admin: ['Администратор', 'Administrator'],
    helperText: {
      firstText: ['Горизонтальное перемещение', 'Horizontal scrolling'],
      secondText: ['Shift + Scroll', 'Shift + Scroll'],
    },
    confirmCloseWithChanges: [
      'Вы уверены, что хотите сбросить внесённые изменения?',
      'Do you want to discard your changes?',
    ],
    updateError: ['Не удалось обновить', 'Could not update'],
    noBoards: ['Шахматок пока нет', 'There are no checkboards yet'],
    noCells: ['В этой шахматке ничего нет', 'There is nothing on this checkboard'],
  },
});
