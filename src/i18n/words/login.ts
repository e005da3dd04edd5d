import type { Words } from '../Words';

export const login: Words = {
  login: {
    goBack: ['Назад', 'Back'],
    goCloud: ['Войти в облако', 'Go to the cloud'],
    loginTitle: ['Вход в аккаунт', 'Login to your account'],
    passwordRecovery: ['Восстановление пароля', 'Password recovery'],
    remindPassword: ['Напомнить пароль', 'Remind password'],
    returnLogin: ['Вернуться ко входу', 'Back to login'],
    resetPassword: ['Задайте новый пароль', 'Set a new password'],
    backButton: ['Назад', 'Back'],
    exitButton: ['Выйти', 'Go out'],
    send: ['Отправить', 'Send'],
    inviteWelcome: ['Вас пригласили в проект', 'You have been invited to a project'],
    nameLabel: ['Имя', 'Name'],
    namePlaceholder: ['Иван Петров', 'John Smith'],
    emailLabel: ['Эл. почта', 'Email'],
    emailPlaceholder: ['Введите эл. почту', 'Enter email'],
    emailRegPlaceholder: ['ivan.petrov@example.ru', 'john.smith@example.com'],
    passwordLabel: ['Пароль', 'Password'],
    passwordPlaceholder: ['Введите пароль', 'Enter password'],
    subnetPlaceholder: ['Введите URL', 'Enter URL'],
    passwordRegPlaceholder: [
      'Пароль от 8 символов из цифр, букв и специальных знаков (!, $, #, %)',
      'Password from 8 characters from numbers, letters and special characters (!, $, #, %)',
    ],
    passwordsNotMatch: ['Пароли не совпадают', 'Passwords do not match'],
    passwordResetLabel: ['Новый пароль', 'New password'],
    dataSuccessfullyChanged: ['данные успешно изменены', 'data successfully changed'],
    orgLabel: ['Организация', 'Company'],
    orgPlaceholder: ['например: ООО Тарнелл', 'e.g. Tarnell'],
    phoneLabel: ['Телефон', 'Telephone'],
    phonePlaceholder: ['+7 900 123-45-67', '+1 202 555 0123'],
    notValid: ['Неверные данные для входа', 'Invalid login details'],
    notValidEmail: ['Неверный адрес эл. почты', 'Invalid email'],
    notValidPwd: ['Неверный пароль', 'Invalid password'],
    notValidName: ['Неверное имя', 'Invalid name'],
    attemptsLeft: ['Осталось попыток: ', 'Attempts left: '],
    tryLoginButton: ['Попробовать снова', 'Try again'],
    loginButton: ['Войти', 'Log me in'],
    requestButton: ['Запросить доступ', 'Request access'],
    sendDataButton: ['Отправить данные', 'Send data'],
    registerButton: ['Зарегистрироваться', 'Register'],
    forgotButton: ['Напомнить пароль', 'Remind me'],
    resetButton: ['Сменить пароль', 'Change password'],
    loginError: ['Ошибка авторизации', 'Authorisation error'],
    contactSupportButton: ['Обратиться в поддержку', 'Contact support'],
    subnetError: ['URL организации не найден', 'Organization URL not found'],
    subnetErrorDesc: ['Обратитесь в поддержку', 'Contact support'],
    setButton: ['Установить', 'Install'],
    forgotHint: [
      'Вам будет отправлена инструкция по смене пароля.',
      'Instructions for resetting your password will be sent to you.',
    ],
    resetHint: [
      'Не менее 8 символов: буквы, цифры и специальные знаки.',
      'At least 8 characters that contain letters, numbers and special characters.',
    ],
    trying: ['Подключение...', 'Connecting...'],
    logIn: ['Вход', 'Log in'],
    logoutDueToWrongSession: [
      'Срок действия вашей сессии истёк. Пожалуйста, войдите снова',
      'Your session token has been expired. Please, log In again',
    ],
    losesWorkOfOther: [
      'На устройстве могла остаться неотправленная работа другого пользователя. Если войти сейчас, она будет потеряна. Войти?',
      'This device may hold unsent work of another user. If you log in now, it will be lost. Do you want to log in?',
    ],
    recaptchaUse: ['Пожалуйста, пройдите проверку ReCaptcha', 'Please go through ReCaptcha'],
    subnet: {
      title: {
        main: [
          'Приложение предназначено для корпоративного использования. Если вы ещё не наш партнёр, пожалуйста, зарегистрируйтесь.',
          'The application is for enterprise use only. If you are not our partner yet, please register.',
        ],
        ios: [
          'Приложение предназначено для корпоративного использования. Если ваша компания ещё не наш клиент, вы не сможете им воспользоваться.',
          "The application is for enterprise use only. If your company is not our client yet, you can't use it.",
        ],
      },
      hint: [
        'Это ссылка с вашим корпоративным адресом, которую вы получили по почте.',
        'This is a link with your corporate address that you received in the mail.',
      ],
      enterTitleFirst: ['Ваша компания работает с нами?', 'Does your company work with us?'],
      changeTitle: ['Сменить компанию', 'Change the company'],
      changeTitleOrg: ['Вы подключены к компании', 'You are connected to the company'],
      linkTitle: ['Подключиться', 'Connect'],
      enterTitle: ['Введите код компании', 'Enter the company code'],
      codeTitle: ['Код компании', 'Company code'],
      logoutTitle: ['Отключиться', 'Disconnect'],
      leaveTitle: [
        'Вы можете отключиться от компании и работать в облаке Тарнелл',
        'You can disconnect from the company and use the Tarnell Cloud',
      ],
      wrongCode: ['Компания с таким кодом не найдена', 'No company with this code found'],
      notValid: ['Неверный адрес', 'Invalid url'],
      continue: ['Продолжить', 'Continue'],
      orgAddress: ['URL-адрес', 'URL-address'],
      orgEnterTitle: ['Введите код компании', 'Enter company code'],
    },
    loginErrorMessages: {
      500: [
        'На сервере произошла ошибка. Обратитесь к администратору.',
        'An error has occurred on the server. Please contact your administrator.',
      ],
    },
    redirect: {
      anotherApp: [
        'В вашей организации используется другое приложение.',
        'Another application is used in your organization.',
      ],
      web: [
        'Чтобы продолжить, перейдите по <a href="%s" target="_blank" rel="noopener noreferrer">ссылке</a>.',
        'Please follow the <a href="%s" target="_blank" rel="noopener noreferrer">link</a> to continue.',
      ],
      mobile: [
        'Чтобы продолжить, скачайте приложение по <a href="%s" target="_blank" rel="noopener noreferrer">ссылке</a>.',
        'Please follow the download <a href="%s" target="_blank" rel="noopener noreferrer">link</a> to continue.',
      ],
    },
    register: {
      title: ['Регистрация', 'Registration'],
      fieldForm: ['Заполните форму', 'Fill in the form'],
      registerRequestSucces: [
        'Ваши контактные данные успешно отправлены',
        'Your contact information has been successfully sent',
      ],
    },
    forgot: {
      forgotPwd: ['Забыли пароль?', 'Forgot your password?'],
      checkYourEmail: [
        'Дальнейшие инструкции отправлены вам на почту',
        'Please check your email for further instructions',
      ],
      yourEmailSend: ['Мы уже отправили вам письмо', 'We have already sent you an email'],
    },
    activate: {
      processing: ['Пожалуйста, подождите, идёт активация...', 'Please wait, activating...'],
    },
    invitePane: {
      title: ['Завершите регистрацию', 'Complete your registration'],
    },
    firstPane: {
      title: ['Контроль строительства с телефона', 'Construction control from your phone'],
      enter: ['Войти', 'Log in'],
      register: ['Зарегистрироваться', 'Register'],
      demo: ['Демо-режим', 'Demo mode'],
      thx: [
        'Спасибо за регистрацию! Мы свяжемся с вами в ближайшее время.',
        'Thank you for registering! We will contact you soon.',
      ],
    },
    conditions: {
      text: [
        'Нажимая "%s",<br>вы соглашаетесь с нашей <a href="%s" target="_blank" rel="noopener noreferrer" data-ui-test="privacyPolicyLink">политикой конфиденциальности</a>',
        'By clicking "%s", you agree with our <a href="%s" target="_blank" rel="noopener noreferrer" data-ui-test="privacyPolicyLink">privacy policy</a>',
      ],
      firstPart: ['Нажимая «Войти», вы соглашаетесь с нашей', 'By clicking login, you agree with our'],
      secondPart: ['политикой конфиденциальности', 'privacy policy'],
    },
    tfa: {
      tfaLabel: ['Код подтверждения', 'Authentication code'],
      tfaPlaceholder: ['Введите код', 'Enter the code'],
      resendBtn: ['Отправить код ещё раз', 'Send the code again'],
      sendToEmail: ['Отправить код на почту', 'Send the code by email'],
      loginButton: ['Войти', 'Log in'],
      emailMessage: ['Код подтверждения отправлен вам на почту', 'The authentication code has been sent to your email'],
      googleMessage: [
        'Введите код подтверждения из Google Authenticator',
        'Enter the authentication code from Google Authenticator',
      ],
      changeUser: ['Сменить пользователя', 'Change user'],
      sentCode: ['Код отправлен', 'Code sent'],
      infoMessage: ['Код действует 5 минут.', 'The code is valid for 5 minutes.'],
    },
  },
  password: {
    error: {
      'wrong-length': [
        'Неверная длина пароля. Минимальная длина: 8 символов, максимальная: 32 символа',
        'Invalid password length. Minimal length: 8 characters, maximum: 32 characters',
      ],
      'not-matching-categories': [
        'В целях безопасности пароль должен содержать хотя бы по одному символу каждой из 4 категорий <br> 1) Прописные буквы <br> 2) Строчные буквы <br> 3) Цифры <br> 4) Специальные знаки (!, @, #, $ и т. д.)',
        'For security purposes, your password must contain at least one of every out of 4 character categories <br> 1) Upper-case letters <br> 2) Lower-case letters <br> 3) Numbers <br> 4) Symbols (!, @, #, $, etc)',
      ],
    },
  },
  logout: {
    userWasDeleted: ['Ваша учётная запись удалена', 'Your account has been deleted'],
    error: ['Не удалось выйти из приложения', 'Could not log out'],
  },
};
