import { defineWords } from '~/i18n/defineWords';

export const words = defineWords({
  'attachments.uploadFile': ['Загрузить файл', 'Upload file'],
  'attachments.maxFileSize': ['Размер не более %s МБ', 'Maximum size %s MB'],
  'attachments.camera': ['Сделать фото', 'Take a photo'],
  'attachments.upload': ['Загрузить', 'Upload'],
  'attachments.emptyImage': ['Не удалось загрузить файл', 'Failed to upload media file'],
  'empty.attachments': ['Нет файлов', 'You have not uploaded any files yet.'],
});
