import type { Words } from '../../Words';

export const camera: Words = {
  camera: {
    title: ['Камера', 'Camera'],
    awaiting: ['Ожидание камеры...', 'Waiting for camera...'],
    'processing-photo': ['Обработка фото...', 'Processing photo...'],
    processing: ['Обработка...', 'Processing...'],
    'switch-cam': ['Другая камера', 'Other camera'],
    retake: ['Переснять', 'Retake'],
    continue: ['Продолжить', 'Continue'],
    photo: ['Фото', 'Photo'],
    lostPhoto: [
      'Телефон закрыл приложение, пока была открыта камера. Если снимка не хватает, добавьте его из галереи телефона.',
      "The phone closed the app while the camera was open. If the photo is missing, add it from the phone's gallery.",
    ],
    errors: {
      'not-found': ['Камера не найдена', 'Camera not found'],
      'no-access': ['Нет доступа к камере', "Can't access camera"],
      unknown: ['Проблема с камерой', "There's a problem with your camera"],
      'camera-support': ['Камера не поддерживается', 'Camera is not supported'],
      'error-image-load': ['Не удалось загрузить снимок', 'The picture could not be loaded'],
    },
  },
};
