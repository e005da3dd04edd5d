import type { Words } from '../../Words';

export const attachmentPreview: Words = {
  'attachments.preview': ['Файл', 'File'],
  'attachments.noAttach': ['Файла нет', 'No file'],
  'attachments.externalOpen': ['Открыть во внешнем приложении', 'Open using external application'],
  'attachments.enterText': ['Введите текст', 'Enter text'],
  'attachments.closePreview': [
    'Вы действительно хотите выйти из режима редактирования? Изменения, которые вы не приняли, не сохранятся',
    "Do you really want to exit editing mode? Any changes you don't accept will not be saved",
  ],
  'attachments.errors.open': ['Нет приложения, которое открывает этот файл', "Can't open application for this file"],
  'attachments.markup': {
    close: ['Закрыть', 'Close'],
    edit: ['Рисовать на снимке', 'Draw on the picture'],
    hand: ['Двигать', 'Move'],
    text: ['Текст', 'Text'],
    pen: ['Карандаш', 'Pencil'],
    line: ['Линия', 'Line'],
    rect: ['Прямоугольник', 'Rectangle'],
    circle: ['Круг', 'Circle'],
    arrow: ['Стрелка', 'Arrow'],
    color: ['Цвет', 'Colour'],
    weight: ['Толщина', 'Weight'],
    thin: ['Тонкая линия', 'Thin line'],
    medium: ['Средняя линия', 'Medium line'],
    thick: ['Толстая линия', 'Thick line'],
    undo: ['Отменить', 'Undo'],
    redo: ['Вернуть', 'Redo'],
    save: ['Сохранить', 'Save'],
  },
};
