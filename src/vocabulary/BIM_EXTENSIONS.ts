/** The files of plans that are building models. */
export const BIM_EXTENSIONS: readonly string[] = ['vizu', 'tbim'];
