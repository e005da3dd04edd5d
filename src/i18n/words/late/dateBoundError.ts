import type { Words } from '../../Words';

export const dateBoundError: Words = {
  dateBoundError: {
    messageBase: ['%s %s не может быть %s %s %s', "%s %s can't be %s %s %s"],
    messagePart: {
      beginning: ['Начало', 'Start'],
      end: ['Окончание', 'End'],
      ofProject: ['проекта', 'of the project'],
      ofWork: ['элемента структуры', 'of structure element'],
      lessThan: ['раньше', 'earlier than'],
      moreThan: ['позже', 'later than'],
      ofBeginning: ['начала', 'start'],
      ofEnd: ['окончания', 'end'],
      ofParentWork: ['материнского элемента структуры', 'of parent structure elements'],
      ofChildWork: ['дочернего элемента структуры', 'of child structure elements'],
    },
  },
};
