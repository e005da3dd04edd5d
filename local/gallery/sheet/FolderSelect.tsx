import type { Words } from '../../sheets/layers';
import { t } from '../t';

export type Folder = readonly [name: string, title: Words];

interface Props {
  label: string;
  folders: readonly Folder[];
  /** Can be a folder that is not in the list. If left out, the first one is chosen at the start. */
  value?: string;
  disabled?: boolean;
  onChoose: (name: string) => void;
}

/** Chooses one of the local server's drawings. */
export const FolderSelect = ({ label, folders, value, disabled, onChoose }: Props) => (
  <select aria-label={label} value={value} disabled={disabled} onChange={({ target }) => onChoose(target.value)}>
    {value !== undefined && !folders.some(([name]) => name === value) && <option>{value}</option>}
    {folders.map(([name, title]) => (
      <option key={name} value={name}>
        {t(...title)}
      </option>
    ))}
  </select>
);
