import type { Words } from '../../Words';

export const projectPages: Words = {
  'project.title': ['', ''],
  'project.duplicate': ['Дублировать', 'Duplicate'],
  'project.name-not-correct': ['Недопустимое название', 'Wrong name'],
  'project.loadAgain': ['Попробовать снова', 'Try again'],
  'project.analytics.t': ['Аналитика', 'Analytics'],
  'project.access': {
    'no-create': ['У вас нет прав на создание элементов', "You don't have permission to create new items"],
    'no-read': ['У вас нет прав на просмотр', "You don't have permission to read"],
    'no-update': ['У вас нет прав на изменение', "You don't have permission to update"],
    'no-rename': ['У вас нет прав на переименование', "You don't have permission to rename"],
    'no-move': ['У вас нет прав на перемещение', "You don't have permission to move"],
    'no-restore-remove': ['У вас нет прав на удаление элементов', "You don't have permission to remove items"],
    noDownload: ['У вас нет прав на скачивание', "You don't have permission to download"],
    noAccessToProject: ['У вас больше нет доступа к этому проекту', 'You no longer have access to this project'],
  },
  'project.deleted': {
    attachment: ['Файл удалён', 'The attachment was deleted'],
    project: ['Проект удалён', 'The project was deleted'],
    work: ['Элемент структуры удалён', 'The structure element was deleted'],
    folder: ['Папка удалена', 'The folder was deleted'],
  },
  'project.newNamePopup': {
    apply: ['Применить', 'Apply'],
    folder: {
      create: ['Новая папка', 'Add folder'],
      rename: ['Изменить название', 'Change name'],
      placeholder: ['Введите название папки', 'Enter folder name'],
    },
  },
  removed: {
    default: ['К сожалению, элемент %sбольше недоступен', 'Sorry, the element %sis no longer available'],
    project: ['К сожалению, проект %sбольше недоступен', 'Sorry, the project %sis no longer available'],
    work: [
      'К сожалению, элемент структуры %sбольше недоступен',
      'Sorry, the structure element %sis no longer available',
    ],
    folder: ['К сожалению, папка %sбольше недоступна', 'Sorry, the folder %sis no longer available'],
    plan: ['К сожалению, документ %sбольше недоступен', 'Sorry, the document %sis no longer available'],
    task: ['К сожалению, замечание %sбольше недоступно', 'Sorry, the issue %sis no longer available'],
  },
};
