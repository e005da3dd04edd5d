import type { Words } from '../../Words';

export const user: Words = {
  user: {
    title: ['Профиль пользователя', "User's Profile"],
    requireField: ['Это поле обязательно для заполнения', 'This field is required'],
    mainInfo: {
      title: ['Основная информация', 'Main information'],
      avatar: ['Аватар', 'Avatar'],
      add: ['Добавить', 'Add'],
      remove: ['Удалить', 'Remove'],
      name: ['Имя', 'Name'],
      organization: ['Компания', 'Company'],
      phone: ['Телефон', 'Telephone'],
      email: ['Эл. почта', 'Email'],
      password: ['Пароль', 'Password'],
      confirmPassword: ['Подтверждение пароля', 'Password confirmation'],
    },
    error: {
      updateUser: ['Не удалось сохранить профиль', 'Could not save the profile'],
      updateAvatar: ['Не удалось загрузить аватар', 'Could not upload the avatar'],
      removeAvatar: ['Не удалось удалить аватар', 'Could not remove the avatar'],
    },
    twoFactAuthentication: {
      title: ['Двухэтапная аутентификация', '2-Step Authentication'],
      email: ['Эл. почта', 'Email'],
      google: ['Google Authenticator', 'Google Authenticator'],
      firstGoogleStep: [
        'Шаг 1: Установите приложение или веб-расширение Google Authenticator',
        'Step 1: Install Google Authenticator application or  web extension',
      ],
      secondGoogleStep: [
        'Шаг 2: Отсканируйте QR-код или скопируйте ключ аутентификации в Google Authenticator',
        'Step 2: Scan the QR code or copy the authentication key to Google Authenticator',
      ],
      thirdGoogleStep: ['Шаг 3: Введите 6-значный код подтверждения', 'Step 3: Enter the 6-digit authentication code'],
      googleAuthenticationCodeLabel: ['Код подтверждения (6 цифр)', 'Authentication Code (6 digits)'],
      saveBtn: ['Завершить', 'Finish'],
    },
  },
};
