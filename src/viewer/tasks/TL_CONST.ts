/** The names of the task tools. */
export const TL_CONST = {
  SIMPLE_TASK: 'simple-task',
  CLONE_TASK: 'clone-task',
  BIND_TASK: 'bind-task',
  BIM_OBJECT: 'bim-object',
} as const;
