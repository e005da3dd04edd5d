type SentInfo = Readonly<Record<string, unknown>>;

/** Gives the servers' summaries an `id`. */
export const ExtraInfoMapper = {
  toDomainEntity: <Info extends { id: string }>(info: SentInfo, field: string): Info =>
    ({ ...info, id: info[field] }) as unknown as Info,

  toDomainEntities: <Info extends { id: string }>(infos: readonly SentInfo[], field: string): Info[] =>
    infos.map((info) => ExtraInfoMapper.toDomainEntity<Info>(info, field)),
};
