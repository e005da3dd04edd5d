import { defineWords } from '~/i18n/defineWords';

/** The fields that the task dialog and the quick creation share. */
export const words = defineWords({
  'issueDialog.tab.main': {
    plan: ['План', 'Plan'],
    selectPlan: ['Выбрать план', 'Select a plan'],
    normative: ['Шаблон', 'Template'],
    selectNormative: ['Выбрать шаблон', 'Select a template'],
    categories: ['Категории', 'Categories'],
    selectCategory: ['Выбрать категории', 'Select categories'],
    name: ['Название', 'Name'],
    namePlaceholder: ['Что не так', 'What is wrong'],
    desc: ['Описание', 'Description'],
    descPlaceholder: ['Подробности', 'Details'],
  },
  'select-normative': { title: ['Выберите шаблон', 'Select template'] },
  'select-category': {
    title: ['Выберите категории', 'Select category'],
    emptySearchResult: ['Категории не найдены', 'No categories found'],
  },
  'select-plan.title': ['Выберите план', 'Select a plan'],
  'empty.normative': ['Здесь нет шаблонов', 'There are no templates here'],
  'select-user': {
    responsible: ['Ответственный', 'Responsible'],
    responsiblePlaceholder: ['Выбрать ответственного', 'Select the responsible person'],
    responsibleTitle: ['Выберите ответственного', 'Select the responsible person'],
    assignUser: ['Исполнитель', 'Contractor'],
    assignUserPlaceholder: ['Выбрать исполнителя', 'Select contractor'],
    assignUserTitle: ['Выберите исполнителя', 'Select a contractor'],
    mailingList: ['Наблюдатели', 'Observers'],
    mailingListPlaceholder: ['Выбрать наблюдателей', 'Select observers'],
    mailingListTitle: ['Выберите наблюдателей', 'Select observers'],
  },
});
