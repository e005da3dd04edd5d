/** Filter values that stand for "none". They are stored on devices, and no user or category has such an id. */
export const RemarksFiltersConst = {
  EMPTY_ASSIGN_USER: 'no-assign-user',
  EMPTY_CATEGORY: 'none',
  EMPTY_CATEGORY_TRANSLATE_KEY: 'select-category.noCategories',
} as const;
