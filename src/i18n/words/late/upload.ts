import type { Words } from '../../Words';

export const upload: Words = {
  upload: {
    started: ['Загружается в раздел «%s»', 'Uploading to "%s"'],
    fail: ['Не удалось загрузить файл', 'Upload failed'],
    wrongExt: [
      'Поддерживаются только PDF, DWF, XPS, SVG, изображения и BIM-модели',
      'Only PDF, DWF, XPS, SVG, pictures and BIM models are supported',
    ],
    wrongExtWithDwg: [
      'Поддерживаются только PDF, DWG, DWF, XPS, SVG, изображения и BIM-модели',
      'Only PDF, DWG, DWF, XPS, SVG, pictures and BIM models are supported',
    ],
    maxSize: ['Размер файла "%s" превышает %q МБ', 'File "%s" exceeds the maximum of %q MB'],
  },
};
