import type { Words } from '../Words';

export const attachments: Words = {
  attachments: {
    noUpload: ['Сейчас нельзя загружать файлы', 'Files cannot be uploaded at the moment'],
  },
};
