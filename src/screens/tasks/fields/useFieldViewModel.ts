import { useState } from 'react';
import { type DialogSelection, SelectDialogViewModel } from '~/components/view-models/SelectDialogViewModel';

type OnApply = (ids: string[]) => void;

/**
 * Makes the view model of a selection field once, when the field is first drawn. Choosing closes the dialog and calls
 * `onChange`, of which the first one is kept.
 */
export function useFieldViewModel<Selection extends DialogSelection>(
  onChange: OnApply,
  makePresenter: (onApply: OnApply) => Selection,
): SelectDialogViewModel<Selection> {
  const [viewModel] = useState(() => {
    const made: SelectDialogViewModel<Selection> = new SelectDialogViewModel(
      makePresenter((ids) => {
        onChange(ids);
        made.close();
      }),
    );
    return made;
  });
  return viewModel;
}
