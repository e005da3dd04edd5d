import { defineWords } from '~/i18n/defineWords';

export const words = defineWords({
  'issueDialog.tab.documents': {
    emptyList: {
      title: ['Документов пока нет', 'No documents yet'],
      message: [
        'Здесь появятся предписания и акты по этому замечанию',
        'Orders and acts that are made for this issue appear here',
      ],
    },
    errors: { noDelete: ['У Вас нет прав на удаление документов', 'You do not have rights to delete documents'] },
  },
});
