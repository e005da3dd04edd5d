import { translate } from '~/i18n/translate';
import { type DateBounds, type DateField, LimitingElement } from './findDateBounds';

const OWNERS: Readonly<Record<LimitingElement, string>> = {
  [LimitingElement.PROJECT]: 'ofProject',
  [LimitingElement.PARENT_WORK]: 'ofParentWork',
  [LimitingElement.ITSELF]: 'ofWork',
  [LimitingElement.CHILD_WORK]: 'ofChildWork',
};

/** The date picker's messages for a day before the lower bound and a day after the upper one. */
export function explainDateBounds(edited: DateField, isRoot: boolean, bounds: DateBounds) {
  const subject = [edited === 'startDate' ? 'beginning' : 'end', isRoot ? 'ofProject' : 'ofWork'];
  const explain = (relation: string, isStart: boolean, owner: LimitingElement) => {
    const parts = [...subject, relation, isStart ? 'ofBeginning' : 'ofEnd', OWNERS[owner]];
    return translate.getTranslate(
      'dateBoundError.messageBase',
      ...parts.map((part) => `dateBoundError.messagePart.${part}`),
    );
  };
  return {
    msgErrDateIsTooSmall: explain('lessThan', bounds.isLeftLimitingElementStartDate, bounds.leftLimitingElementType),
    msgErrDateIsTooBig: explain('moreThan', bounds.isRightLimitingElementStartDate, bounds.rightLimitingElementType),
  };
}
