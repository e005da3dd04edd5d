import { defineWords } from '~/i18n/defineWords';

export const words = defineWords({
  'report-list': {
    searchPlaceholder: ['Поиск по документам', 'Search for Document'],
    selectAll: ['Выбрать все', 'Select All'],
    number: ['Номер документа', 'Document number'],
    reportDate: ['Дата документа', 'Document date'],
    creationDate: ['Дата создания', 'Creation Date'],
    creator: ['Создатель', 'Creator'],
    emptyNumber: ['Нет номера', 'No number'],
    select: ['Выбрать', 'Select'],
    download: ['Скачать', 'Download'],
    delete: ['Удалить', 'Delete'],
    showSelected: ['Показать выбранные', 'Show selected'],
    showAll: ['Показать все', 'Show all'],
    noSearchResult: ['По данным фильтрам документов не найдено', 'No documents found after the filtration'],
    noReports: ['Ни одного документа не найдено', 'No documents found'],
    noReportsHint: [
      'Документы формируются из замечаний: откройте замечание или список и нажмите «Сформировать документ»',
      'Documents are made of issues: open an issue or a list of them and click "Generate document"',
    ],
    archiveLink: [
      'Архив готов, <a href="%s">нажмите, чтобы скачать</a>',
      'Archive is ready, <a href="%s">click here for download</a>',
    ],
  },
  'filter.date.start': ['Начало', 'Start'],
  'filter.date.end': ['Конец', 'End'],
  'filter.date.format': ['дд.мм.гггг', 'dd.mm.yyyy'],
  'filter.owner': ['Создатель документа', 'Document Creator'],
  'filter.searchNoResult': ['Нет результатов', 'No Result'],
  'filter.resetButton': ['Сбросить', 'Reset'],
});
