import type { ReactNode } from 'react';

interface Props {
  /** Stands in place of the box until the pointer or the focus comes. */
  icon?: ReactNode;
  label: string;
  checked: boolean;
  disabled: boolean;
  onChange: (checked: boolean) => void;
}

/** The browser's own box: a list has hundreds of them. */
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
