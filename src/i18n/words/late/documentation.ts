import type { Words } from '../../Words';

export const documentation: Words = {
  'project.psd': {
    t: ['Документы', 'Documents'],
    subt: ['Документы:', 'Documents:'],
    allPsd: ['Все документы', 'All documents'],
    attachments: ['Файлы', 'Files'],
    add: ['Добавить папку', 'Add Folder'],
    upload: ['Загрузить', 'Upload new'],
    fromProject: ['Создать из проекта', 'Create from project'],
    download: ['Скачать', 'Download'],
    downloadLink: [
      'Файл готов: <a href="%s">нажмите, чтобы скачать</a>',
      'The file is ready: <a href="%s">click here for download</a>',
    ],
    renameFolder: ['Переименовать папку', 'Rename Folder'],
    edit: { rename: ['Переименовать', 'Rename'] },
    access: { 'no-read': ['У вас нет прав на просмотр документов', "You don't have permission to read documents"] },
    inProgress: ['Документ ещё не готов', 'Document under construction'],
    noOpenWhenRestore: [
      'В режиме восстановления документы не открываются',
      "Documents can't be opened in restore mode",
    ],
    create: {
      title: ['Добавить документ', 'Add Document'],
      cloneTitle: ['Выберите документ из списка', 'Select document from list'],
      cloned: ['Документ скопирован', 'Cloned'],
    },
  },
  'empty.psd': [
    'У вас пока нет документов. Нажмите "ЗАГРУЗИТЬ", чтобы загрузить новый документ, или "ДОБАВИТЬ ПАПКУ", чтобы создать папку',
    'You have no documents yet. Click "UPLOAD" to upload a new document or "ADD FOLDER" to create a new folder',
  ],
};
