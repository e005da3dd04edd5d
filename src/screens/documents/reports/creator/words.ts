import { defineWords } from '~/i18n/defineWords';

export const words = defineWords({
  documentPopup: {
    title: ['Выберите тип документа', 'Select document type'],
    type: {
      word: ['Предписание', 'Precept'],
      excel: ['Отчет', 'Report'],
      act: ['Акт', 'Act'],
    },
    templateForm: {
      word: ['Выберите форму предписания', 'Select a prescription form'],
      excel: ['Выберите форму отчета', 'Select a report form'],
      act: ['Выберите форму акта', 'Select the form of the act'],
    },
    noTemplates: ['Для этого типа ещё нет форм', 'There are no forms of this type yet'],
    form: {
      title: ['Заполните форму', 'Fill the form'],
      name: ['Название документа', "Document's name"],
      number: ['Номер документа', 'Document number'],
      date: ['Дата в документе', 'Date in document'],
    },
  },
});
