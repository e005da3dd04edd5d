import { defineNamespace } from '~/i18n/defineNamespace';

/** For `useTexts` in a component that must follow the language: call `words.text` before, which adds the texts. */
export const INSPECTION_REQUEST_TRANSLATOR_NAMESPACE = 'inspectionRequest';

/** Shared by the list, the dialogs and the calendar of inspection requests. */
export const words = defineNamespace(INSPECTION_REQUEST_TRANSLATOR_NAMESPACE, {
  inspectionRequest: {
    title: ['Заявки', 'Schedule'],
    participants: ['Участники', 'Participants'],
    participantLabel: {
      owner: ['Автор', 'Author'],
      assignedTo: ['Ответственный', 'Assigned to'],
      reviewers: ['Проверяющие', 'Reviewers'],
      other: ['Другие участники', 'Other participants'],
    },
    search: ['Поиск', 'Search'],
    emptyList: {
      title: ['У вас пока нет ни одной заявки', 'You do not have any request yet'],
      subTitle1: [
        'Если кто-то создаст заявку для вас, она появится в этом разделе.',
        'If someone creates a request for you, it will be displayed in this section.',
      ],
      subTitle2: ['Чтобы создать заявку, нажмите', 'If you want to create an application, click on'],
    },
    emptyListFilter: {
      title: ['Нет подходящих заявок', 'No matching requests'],
      subTitle: ['Попробуйте изменить условия поиска и фильтров.', 'Try changing your search and filter terms.'],
    },
    /** These texts follow a count. */
    chips: {
      statuses: ['(2-4){статуса};(5-inf){статусов};', 'statuses'],
      owners: ['(2-4){автора};(5-inf){авторов};', 'Authors;'],
      assignedTo: ['ответственных', 'assigned'],
    },
    selectReviewer: ['Выберите проверяющего', 'Select reviewer'],
    changeState: ['Изменить статус', 'Change status'],
    inspectionTime: ['Время проверки', 'Inspection time'],
    inspectionDateAndTime: ['Дата и время проверки', 'Date and time inspection'],
    datePlaceholder: ['Выберите дату', 'Choose a date'],
    dateLabel: ['Дата', 'Date'],
    timeStartPlaceholder: ['00:00', '00:00'],
    timeStartLabel: ['Начало', 'Start'],
    timeEndPlaceholder: ['00:00', '00:00'],
    timeEndLabel: ['Окончание', 'End'],
    deleteInspectionSchedule: ['Удалить заявку', 'Delete request'],
    confirmDelete: [
      'Вы действительно хотите удалить заявку? Это действие нельзя отменить.',
      'Are you sure you want to delete the application? This action cannot be undone.',
    ],
    canNotCreate: [
      'Вы не можете создавать заявки. Обратитесь к администратору.',
      'You cannot create tickets. Contact the Administrator.',
    ],
    canNotUpdate: ['Вы не можете изменить заявку', 'You cannot change the ticket'],
    earlier: ['Раньше', 'Earlier'],
    later: ['Позже', 'Later'],
    notInstalled: ['Не назначена', 'Not installed'],
  },
  createInspectionRequestDialog: {
    creation: ['Создание заявки', 'Create an request'],
    noOptions: ['Нет совпадений', 'No match'],
    backToInspectionRequestList: ['Вернуться к заявкам', 'Back to requests'],
    createError: ['Не удалось создать заявку', 'Failed to create challenge ticket'],
    reviewers: ['Проверяющие', 'Reviewers'],
  },
  inspectionRequestDialog: {
    dateAndTime: ['Дата и время', 'Date and time'],
    created: ['Создана', 'Created'],
    infoTitle: ['Информация о заявке', 'Request information'],
    confirmCloseWithChanges: [
      'Вы изменили данные заявки. Закрыть её без сохранения?',
      'You have changed the data in the application. Are you sure you want to discard your changes?',
    ],
    updateError: ['Не удалось обновить заявку', 'Failed to update request'],
    deleted: ['Заявка удалена', 'The request has been deleted'],
    inspectionRequest: ['Заявка на проверку', 'Inspection request'],
    reasonForRejection: ['Причина отклонения', 'Reason for rejection'],
    enterReasonForRejection: ['Укажите причину отклонения', 'Enter the reason for rejection'],
  },
  participantsDialogTab: {
    participants: [
      ['{{count}} участник', '{{count}} участника', '{{count}} участников'],
      ['{{count}} participant', '{{count}} participants'],
    ],
    authorAndInspector: ['Автор и проверяющий', 'Author and inspector'],
  },
  onboarding: {
    instructionalVideos: ['Обучающие видео', 'Instructional videos'],
    previous: ['Предыдущее видео', 'Previous video'],
    next: ['Следующее видео', 'Next video'],
    create: {
      title: ['Создание заявки', 'Create request'],
      description: [
        'Как попросить о проверке: заполнить форму, выбрать проверяющих и время.',
        'How to ask for an inspection: fill in the form, choose the reviewers and the time.',
      ],
    },
    change: {
      title: ['Изменение заявки', 'Change request'],
      description: [
        'Как исправить заявку, изменить её статус и ответить автору.',
        'How to correct a request, change its status and answer its author.',
      ],
    },
    filterAndSort: {
      title: ['Фильтры и сортировка заявок', 'Filtering and sorting requests'],
      description: ['Как быстро найти нужные заявки среди многих.', 'How to find the requests you need among many.'],
    },
  },
});
