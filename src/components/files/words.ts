import { defineWords } from '~/i18n/defineWords';

export const words = defineWords({
  'attachments.uploadFile': ['Загрузить файл', 'Upload file'],
  'attachments.maxFileSize': ['Размер не более %s МБ', 'Maximum size %s MB'],
  'attachments.waitingFile': ['Ждёт отправки', 'Waiting to be sent'],
  'attachments.refusedFile': ['Сервер не принял файл', 'The server has refused the file'],
  'attachments.emptyImage': ['Не удалось показать снимок', 'Failed to upload media file'],
});
