import type { ReactNode } from 'react';

interface Props {
  /** Shown instead of the check box until it is hovered or focused. */
  icon?: ReactNode;
  label: string;
  checked: boolean;
  disabled: boolean;
  onChange: (checked: boolean) => void;
}

/** A native check box, which is cheaper than the library's: a list has hundreds of them. */
export const HoverableCheckbox = ({ icon, label, checked, disabled, onChange }: Props) => (
  <label className={`checkbox-container hoverable-checkbox${icon ? ' has-icon' : ''}`}>
    <input
      type="checkbox"
      aria-label={label}
      checked={checked}
      disabled={disabled}
      onChange={({ target }) => onChange(target.checked)}
    />
    {icon}
  </label>
);
