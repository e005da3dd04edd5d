import { UpdateLoader } from '../icons/UpdateLoader';
import { UpdateLoaderSize } from '../icons/UpdateLoaderSize';

/** The ring of an upload. It stops once the server has the file. */
export const FileLoaderV2 = ({ isLoaded }: { isLoaded: boolean }) => (
  <UpdateLoader
    size={UpdateLoaderSize.ExtraSmall}
    variant={isLoaded ? 'determinate' : 'indeterminate'}
    value={isLoaded ? 100 : undefined}
  />
);
