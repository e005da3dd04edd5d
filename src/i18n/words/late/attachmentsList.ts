import type { Words } from '../../Words';

export const attachmentsList: Words = {
  'attachments.title': ['Файлы', 'Files'],
  'attachments.download': ['Скачать', 'Download'],
  'attachments.upload': ['Загрузить', 'Upload'],
  'attachments.camera': ['Сделать фото', 'Take a photo'],
  'attachments.wasDeleted': ['Файл был удалён', 'File was deleted'],
  'attachments.status': {
    inProcessing: ['Файл обрабатывается', 'The file in processing'],
    notUploaded: ['Файл не был загружен.', 'The file was not uploaded.'],
  },
  'attachments.seeAll': ['Все файлы', 'See all files'],
  'attachments.seeAllSub': ['Еще %d ', 'See more %d '],
  'attachments.numbers': { nom: ['файл', 'file'], gen: ['файла', 'files'], plu: ['файлов', 'files'] },
  'attachments.filter.owner': ['Автор', 'Author'],
  'attachments.filter.groupTime': ['Время', 'Time'],
  'attachments.filter.uploadDateBegin': ['Дата загрузки с', 'Date of upload from'],
  'attachments.filter.uploadDateEnd': ['Дата загрузки до', 'Date of upload to'],
  'attachments.filter.format': ['Формат', 'Format'],
  'attachments.filter.selectFilterTitle': ['Выберите тип фильтра', 'Select filter type'],
  'attachments.filter.selectFilterDate': ['Выберите дату', 'Select filter date'],
  'attachments.filter.selectFilterUser': ['Выберите пользователя', 'Select user'],
  'attachments.filter.selectFilterFormat': ['Выберите формат файла', 'Select file format'],
  'attachments.errors.noDelete': [
    'У вас нет прав на удаление этого файла',
    "You don't have permission to remove this file",
  ],
  'attachments.errors.noCreate': ['У вас нет прав на добавление файлов', "You don't have permission to create files"],
  'attachments.errors.isProcessing': [
    'Загрузку нельзя отменить: файл уже на сервере',
    "Can't cancel uploading. The file has already been uploaded to server",
  ],
  'attachments.errors.notSupportedFile': [
    'Файлы этого типа загрузить нельзя',
    "This file type isn't supported for uploads",
  ],
  'attachments.noAttachmentsToDownload': ['Нет файлов для скачивания', 'No files to download'],
  'attachments.tooBigSize': ['Вы пытаетесь скачать больше %s МБ', 'You are trying to download more than %s MB'],
  'attachments.downloadError': ['Ошибка при скачивании файла', 'Error downloading file'],
  'attachments.archiveLink': [
    'Архив готов: <a href="%s">нажмите, чтобы скачать</a>',
    'Archive is ready, <a href="%s">click here for download</a>',
  ],
  'empty.attachments': ['Нет файлов', 'You have not uploaded any files yet.'],
  'empty.attachmentsActions': [', нажмите "СДЕЛАТЬ ФОТО" или "ЗАГРУЗИТЬ"', ' Click "TAKE A PHOTO" or "UPLOAD"'],
};
