import type { TableField } from './TableField';

/** Describes a table of the phone's database. */
export interface TableDefinition {
  getName(): string;
  getFields(): TableField[];
  /** The columns that hold lists and records as JSON text. */
  getEmbeddedFields(): readonly string[] | null;
}
