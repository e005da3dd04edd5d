/*
 * Renders a drop-down of folders that shows the translated titles and passes the chosen folder's
 * name to its owner when the choice changes.
 */
import type { Words } from '../../sheets/layers';
import { t } from '../t';

/**
 * The name is both the option's value and its React key, so it must be unique within a list.
 */
export type Folder = readonly [name: string, title: Words];

interface Props {
  label: string;
  folders: readonly Folder[];
  disabled: boolean;
  onChoose: (name: string) => void;
}

/** Chooses one of the local server's drawings. */
export const FolderSelect = ({ label, folders, disabled, onChoose }: Props) => (
  <select aria-label={label} disabled={disabled} onChange={({ target }) => onChoose(target.value)}>
    {folders.map(([name, title]) => (
      <option key={name} value={name}>
        {t(...title)}
      </option>
    ))}
  </select>
);
