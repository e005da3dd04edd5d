/*
 * Builds a large list of users by joining every given name with every stem and every ending, so
 * the same call yields the same people each time.
 */
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { User } from '~/entities/user/User';

/**
 * 15 given names × 20 stems × 10 endings make the 3,000. Ids are numbered after sorting, so
 * "user-0" is Anna Belberg, and adding a word here shifts the ids.
 */
const GIVEN = 'Anna Oleg Maria Pavel Irina James Priya Ivan Elena Tom Olga Denis Sara Artem Nina'.split(' ');
const STEMS = 'Bel Kor Mar Sok Tar Vol Gor Lis Dub Kam Ros Zim Pol Nov Ser Yar Fed Lun Mir Osk'.split(' ');
const ENDINGS = 'enko ich uk ian ton ley man berg dze son'.split(' ');
const FIRMS = ['СтройГрад', 'Монолит-Сервис', 'North Quay Electrical', ''];

/** Three thousand made-up people, no two of one name. */
export const makeUsers = (): User[] =>
  GIVEN.flatMap((given) => STEMS.flatMap((stem) => ENDINGS.map((ending) => `${given} ${stem}${ending}`)))
    .toSorted()
    .map((name, index) =>
      EntityMapper.toDomainEntity(User, { id: `user-${index}`, name, organization: FIRMS[index % FIRMS.length] }),
    );
