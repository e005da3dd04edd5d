import type { HOOK_TYPE } from '~/vocabulary/HOOK_TYPE';

/** The rules of an inspection request. The author asks, and the reviewers decide. */
export const makeInspectionHooks = (accepted: string, rejected: string): Record<HOOK_TYPE, string> => ({
  canCreate: `({ user }) => user.position !== 'Кладовщик'`,

  onCreate: `({ item }) => {
  const { formInstance } = item;
  return { ...item, formInstance: { ...formInstance, data: { kind: 'hidden', ...formInstance.data } } };
}`,

  // Times and reviewers may be changed in the calendar too. They follow the form only when its own answer changes.
  onChange: `({ item }) => {
  const { inspectionRequest, formInstance } = item;
  const { data, metadata } = formInstance;
  const followed = _.get(metadata, 'followed', {});
  const follow = (answer, field) =>
    _.isEqual(data[answer], followed[answer]) ? inspectionRequest[field] : data[answer];
  return {
    inspectionRequest: {
      ...inspectionRequest,
      title: data.work,
      description: data.details,
      startTime: follow('startsAt', 'startTime'),
      endTime: follow('endsAt', 'endTime'),
      reviewers: follow('reviewers', 'reviewers') || [],
    },
    formInstance: {
      ...formInstance,
      title: data.work,
      metadata: { ...metadata, followed: _.pick(data, ['startsAt', 'endsAt', 'reviewers']) },
    },
  };
}`,

  canChange: `({ base, user, changes }) => {
  const { status, reviewers } = base.inspectionRequest;
  if (status === '${accepted}') return { value: false, errorMessage: 'Заявка принята, изменить её нельзя.' };
  const isVerdict = 'inspectionRequest.status' in changes;
  return {
    value: !isVerdict || _.includes(reviewers, user.id),
    errorMessage: 'Статус заявки меняют только проверяющие.',
  };
}`,

  canSave: `({ item }) => {
  const { startsAt, endsAt, reason } = item.formInstance.data;
  if (startsAt && endsAt && startsAt >= endsAt) {
    return { value: false, errorMessage: 'Проверка не может закончиться раньше, чем начнётся.' };
  }
  const isExplained = item.inspectionRequest.status !== '${rejected}' || Boolean(reason);
  return { value: isExplained, errorMessage: 'Укажите причину отклонения.' };
}`,

  onSave: `({ item }) => {
  const { inspectionRequest, formInstance } = item;
  const isRejected = inspectionRequest.status === '${rejected}';
  const data = isRejected ? formInstance.data : _.omit(formInstance.data, 'reason');
  return { ...item, formInstance: { ...formInstance, data } };
}`,

  canDelete: `({ item, user }) => item.inspectionRequest.owner === user.id`,

  // A list asks without a form. A dialog gives the form that was shown last, so both states of each field are set.
  viewUpdate: `({ item, user, form, isCreation }) => {
  const { status, reviewers } = item.inspectionRequest;
  const isReviewer = _.includes(reviewers, user.id);
  const fields = _.get(form, 'scheme.properties');
  if (fields) {
    fields.reason.hidden = status !== '${rejected}';
    fields.answer.hidden = Boolean(isCreation);
    fields.answer.disabled = !isReviewer;
  }
  return { form, canChangeStatus: isReviewer && status !== '${accepted}' };
}`,
});
