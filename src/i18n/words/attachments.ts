import type { Words } from '../Words';

export const attachments: Words = {
  attachments: {
    filter: { searchPl: ['Поиск...', 'Type for search...'] },
    errors: {
      uploadFail: ['Ошибка при загрузке файла.', 'Error uploading file.'],
      refused: ['Сервер не принял: %s', 'The server has refused: %s'],
      notKept: [
        'Телефон не может сохранить файлы. Не закрывайте приложение, пока они не отправлены.',
        'The phone cannot keep the files. Leave the app open until they are sent.',
      ],
      lost: ['Не удалось сохранить, добавьте ещё раз: %s', 'Could not be kept, please add again: %s'],
    },
    tooBigUploadSize: ['Вы пытаетесь загрузить файл больше %s МБ', 'You are trying to upload file more than %s MB'],
  },
};
