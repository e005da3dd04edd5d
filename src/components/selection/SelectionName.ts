export enum SelectionName {
  EMPTY = 'empty',
  USER = 'user',
  CATEGORY = 'category',
  DICTIONARY = 'dictionary',
  NORMATIVE_TREE = 'normativeTree',
  PLAN_TREE = 'planTree',
  TASK_DOCUMENTS = 'taskDocuments',
  TASK_FILES = 'taskFiles',
  TASK_COMMENTS = 'taskComments',
}
