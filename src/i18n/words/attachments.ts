import type { Words } from '../Words';

export const attachments: Words = {
  attachments: {
    filter: { searchPl: ['Введите текст для поиска...', 'Type for search...'] },
    noUpload: ['Сейчас нельзя загружать файлы', 'Files cannot be uploaded at the moment'],
  },
};
