import type { HOOK_TYPE } from '~/vocabulary/HOOK_TYPE';

type Texts = Partial<Record<HOOK_TYPE, string>>;

/** One hook of each type. The inspector alone gives the verdict, and may change a form that has one. */
export const pourHooks: Texts = {
  canCreate: `({ user }) => user.position !== 'Кладовщик'`,

  onCreate: `({ item, user, initData }) => ({
  ...item,
  data: { method: 'pump', pouredDate: Date.now(), responsible: [user.id], ...initData, ...item.data },
})`,

  // Formatted by hand: the engine has no Intl.
  onChange: `({ item }) => {
  const { element, volume } = item.data;
  return { ...item, title: _.compact([element, volume && volume + ' м³']).join(', ') };
}`,

  canChange: `({ base, user, changes }) => {
  const isInspector = user.position === 'Building inspector';
  const isClosed = Boolean(base.data.verdict) && 'data' in changes;
  return { value: isInspector || !isClosed, errorMessage: 'Заключение выдано: изменить акт может только инспектор.' };
}`,

  canSave: `({ item }) => {
  const { startedAt, finishedAt } = item.data;
  const isInOrder = !startedAt || !finishedAt || startedAt <= finishedAt;
  return { value: isInOrder, errorMessage: 'Укладка не может закончиться раньше, чем началась.' };
}`,

  onSave: `({ item, user }) => {
  const { temperature, ...data } = item.data;
  return {
    ...item,
    data: data.isWinter ? item.data : data,
    metadata: { ...item.metadata, savedBy: user.name },
  };
}`,

  canDelete: `({ item, user }) => item.owner === user.id && !item.data.verdict`,

  // It gets the form that was shown last, so it sets both states of each field.
  viewUpdate: `({ item, user, form }) => {
  const { temperature, verdict } = form.scheme.properties;
  temperature.hidden = !item.data.isWinter;
  verdict.disabled = user.position !== 'Building inspector';
  return form;
}`,
};

export const deliveryHooks: Texts = {
  onChange: `({ item }) => {
  const { waybill, supplier } = item.data;
  return { ...item, title: _.compact([waybill && '№ ' + waybill, supplier]).join(', ') };
}`,
  viewUpdate: `({ item, form }) => {
  form.scheme.properties.defects.hidden = item.data.isComplete !== false;
  return form;
}`,
};

export const permitHooks: Texts = {
  onChange: `({ item }) => ({ ...item, title: item.data.work || 'New permit' })`,
  canSave: `({ item }) => ({
  value: !item.data.validUntil || item.data.validUntil > item.data.validFrom,
  errorMessage: 'The permit ends before it begins.',
})`,
};
