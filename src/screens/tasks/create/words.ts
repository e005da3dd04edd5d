import { defineWords } from '~/i18n/defineWords';

export const words = defineWords({
  'edit-task.creation': ['Новое замечание', 'New issue'],
  'edit-task.create': ['Создать', 'Create'],
  'edit-task.createAndOpen': ['Создать и открыть', 'Create and open'],
  'edit-task.noAccessCreate': ['Нет доступа на создание замечания', "You don't have permission to create the issue"],
  'edit-task.hiddenByFilter': ['Создано, но в списке скрыто фильтром', 'Created, but the filter hides it in the list'],
  'edit-task.placeIsArchived': [
    'Замечание «%s» попало в архив: его план или проект тем временем отправили в архив',
    'The issue “%s” went into the archive: its plan or project was archived meanwhile',
  ],
  'edit-task.filesAreWaiting': [
    'Ваши файлы не отправлены: замечание «%s» тем временем отправили в архив',
    'Your files were not sent: the issue “%s” was archived meanwhile',
  ],
  'edit-task.restored': [
    'Это замечание вы не успели создать. Введённое снова здесь.',
    'You had not created this issue yet. Your entries are here again.',
  ],
  'edit-task.restoredWithoutFiles': [
    'Это замечание вы не успели создать. Введённое снова здесь, но выбранные файлы нужно добавить ещё раз.',
    'You had not created this issue yet. Your entries are here again, but the files you chose have to be added once more.',
  ],
  'edit-task.dueDate': ['Срок устранения', 'Due date'],
  'edit-task.datePlaceholderShortTask': ['дд.мм.гггг', 'dd.mm.yyyy'],
  'select-normative.confirmWarning': {
    title: ['Шаблон заменит введённое', 'The template will replace the information'],
    description: [
      'Данные во всех полях, которые заполняет шаблон, будут заменены. Продолжить?',
      'This action will replace the information in all fields that this template fills in. Proceed?',
    ],
  },
  'attachments.alreadyUploaded': ['Файл уже добавлен: %s', 'File has already been uploaded: %s'],
});
