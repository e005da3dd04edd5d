import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { Loader } from '~/components/icons/Loader';
import { LoadFailure } from '~/components/lists/LoadFailure';

interface Props {
  presenter: { readonly isLoading: boolean; readonly hasFailed: boolean; load: () => unknown };
  emptyList?: ReactNode;
}

/** Stands where a tab has no rows, and tells why. */
export const RowsState = observer(({ presenter, emptyList }: Props) => {
  if (presenter.isLoading) return <Loader isVisible />;
  return presenter.hasFailed ? <LoadFailure onRetry={() => presenter.load()} /> : emptyList;
});
