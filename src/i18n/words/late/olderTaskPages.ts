import type { Words } from '../../Words';

/** Registered by their whole keys, because the newer screens and the organisations add words to the same sections. */
export const olderTaskPages: Words = {
  'edit-task.state': {
    title: ['Состояние', 'State'],
    opened: ['Открыто', 'Open'],
    completed: ['Устранено', 'Complete'],
    verified: ['Закрыто', 'Verified'],
  },
  'edit-task.name': ['Название', 'Name'],
  'edit-task.titlePlaceholder': ['Введите название', 'Enter a name'],
  'edit-task.reportType': ['Тип документа', 'Document type'],
  'edit-task.reportTypePl': ['Выберите тип документа', 'Select document type'],
  'checkitem.title': ['Пункты проверки', 'Check items'],
  'checkitem.typeText': ['Новый пункт', 'New item'],
  'empty.checkitem': ['Пунктов проверки нет', 'There are no check items'],
  'comments.title': ['Комментарии', 'Comments'],
  'comments.typeText': ['Написать комментарий', 'Write a comment'],
  'comments.wasDeleted': ['Комментарий удалён', 'The comment was deleted'],
  'comments.seeAll': ['Все комментарии', 'See all comments'],
  'comments.seeAllSub': ['Еще %d ', 'See more %d '],
  'comments.numbers': {
    nom: ['комментарий', 'comment'],
    gen: ['комментария', 'comments'],
    plu: ['комментариев', 'comments'],
  },
  'empty.comments': ['Комментариев нет', 'There are no comments'],
  'task-path.toggle': ['Весь путь', 'Whole path'],
  'contracts.title': ['Выберите договор', 'Choose contract'],
  'contracts.searchPlaceholder': ['Организация или договор', 'Organisation or contract'],
  'contracts.noElement': ['Этого договора больше нет', 'This contract is no longer there'],
  'contracts.emptyOrgs': ['Организаций нет', 'There are no organisations'],
  'contracts.emptyContracts': ['Договоров нет', 'There are no contracts'],
  'contracts.emptySearch': ['Ничего не найдено', 'Nothing found'],
  'job-types': {
    title: ['Выберите вид работ', 'Choose job type'],
    searchPlaceholder: ['Название вида работ', 'Name of the job type'],
    requireContract: ['Сначала выберите договор', 'Choose a contract first'],
    noElement: ['Этого вида работ больше нет', 'This job type is no longer there'],
    empty: ['В договоре нет видов работ', 'The contract has no job types'],
    emptySearch: ['Виды работ не найдены', 'No found job types'],
  },
};
