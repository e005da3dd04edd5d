import type { Words } from '../../Words';

const importTexts = {
  addDocument: ['Документ добавляется', 'Adding the document'],
  documentWasAdded: ['Документ добавлен', 'Document was added'],
  errorAddDocument: ['Ошибка при добавлении документа', 'Error adding document'],
} satisfies Words;

export const outsideSystems: Words = {
  lotsia: {
    ...importTexts,
    fromLotsia: ['Документ из Lotsia', 'Create from Lotsia'],
    filials: ['Филиалы', 'Filials'],
    version: ['Версия', 'Version'],
    search: {
      placeholder: ['Поиск документа', 'Search the document'],
      gip: ['ГИП', 'GIP'],
      name: ['Наименование проекта', 'Project name'],
      customer: ['Заказчик', 'Customer'],
      code: ['Код объекта', 'Object code'],
      executor: ['Исполнитель', 'Executor'],
      contract: ['Договор', 'Contract'],
    },
  },
  pilotice: { ...importTexts, fromPilotice: ['Документ из Pilot-ICE', 'Create from Pilot Ice'] },
  vault: { ...importTexts, fromVault: ['Документ из Vault', 'Create from Vault'] },
  loodsman: {
    title: ['Лоцман:ПГС', 'Loodsman:PGS'],
    import: ['Лоцман', 'Loodsman'],
    docs: ['Документы', 'Documents'],
    nopsd: [
      'Каталог или проект не выбран, пожалуйста вернитесь во вкладку ПСД',
      'Folder or project not selected, please return to DCD tab',
    ],
  },
};
