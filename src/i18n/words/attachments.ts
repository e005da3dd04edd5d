import type { Words } from '../Words';

export const attachments: Words = {
  attachments: {
    filter: { searchPl: ['Поиск...', 'Type for search...'] },
    errors: {
      uploadFail: ['Ошибка при загрузке файла.', 'Error uploading file.'],
      refused: ['Сервер не принял файл «%s».', 'The server has refused the file “%s”.'],
      notKept: [
        'Телефон не может сохранить файлы. Не закрывайте приложение, пока они не отправлены.',
        'The phone cannot keep the files. Leave the app open until they are sent.',
      ],
      lost: ['Файл «%s» не сохранился. Добавьте его ещё раз.', 'The file “%s” could not be kept. Please add it again.'],
    },
    tooBigUploadSize: ['Вы пытаетесь загрузить файл больше %s МБ', 'You are trying to upload file more than %s MB'],
  },
};
