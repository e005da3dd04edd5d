/** Some members of a record field. Made by `onlyMembers`. */
export class Members<Record> {
  constructor(readonly members: Partial<Record>) {}
}

/**
 * Changes these members of a record field and keeps the others: `update({ id, settings: onlyMembers({ geolocation: true
 * }) })`. Use it instead of spreading the record that was read: that copy lacks recent writes, and would undo them.
 */
export const onlyMembers = <Record extends object>(members: Partial<Record>): Members<Record> => new Members(members);
