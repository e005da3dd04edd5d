import type { DatabaseTable } from '~/kernel/bridge/PhoneBridge';
import { DatabaseFieldType } from '~/data/local-db/DatabaseFieldType';
import { FieldAttributes } from '~/data/local-db/FieldAttributes';

const KEY = 'id INDEXED REQUIRED PRIMARY_KEY';
const ENTITY = `${KEY}, type, archiveInitiator, archivedDate Integer, restoredDate Integer, ancestry, owner, createdDate Integer`;

/**
 * The tables on phones that had the app before this version of it, column by column. A column without a type holds
 * text. After a change to the fields of a type, phones load its rows again, and the test of the upgrade fails. If the
 * change is meant, make it here, too.
 */
const TABLES: Readonly<Record<string, string>> = {
  COMMAND_QUEUE_TABLE: 'id REQUIRED PRIMARY_KEY, createdDate Integer, entityId, context, action, data',
  permission: `${KEY}, path REQUIRED, type, permissionType, archiveInitiator, roleId, archivedDate Integer, restoredDate Integer, policy REQUIRED`,
  project: `${ENTITY}, attributes, code, codifier, description, endDate Integer, name, notifyTime Integer, objectAddress, objectName, objectShortName, odataId, organizationId, pulledDate Integer, pushedDate Integer, reportCity, startDate Integer, startDayOfWeek Integer`,
  folder: `${ENTITY}, name`,
  plan: `${ENTITY}, name, status, version, originalFileName, genplan Boolean`,
  sheet: `${ENTITY}, name, options, size, position Integer, sheetIdForVersion, status, version, urlConverted`,
  category: `${ENTITY}, name, isFolder Boolean`,
  task: `${ENTITY}, points, title, description, code, state, color, dueDate Integer, completeDate Integer, clonedFromId, actDate Integer, actNumber, reportDate Integer, reportType, mailingList, important Boolean, objectId, projectId, proposal, location, contractId, jobTypeId, categoryIds, lastModifiedDate Integer, assignUsers, isReopened Boolean, docTitle, docNumber, docDescription, docContent, docURL, projectsPath`,
  user: `${KEY}, type, archiveInitiator, archivedDate Integer, restoredDate Integer, settings, last_online, email, name, organization, organizationId, registerDate Integer, phone, avatar, isLocked Boolean, lang, position, nameForReport, positionForReport`,
  role: `${KEY}, name, policy`,
  comment: `${ENTITY}, text`,
  attachment: `${ENTITY}, address, fileName, fileSize Integer, contentType, latitude Double, longitude Double, originalName, status, uploadDate Integer, urlToThumbnail, urlToFile, attachmentType`,
  document: `${KEY}, type, name, size Integer, originalFileName, url, createdDate Integer`,
  organization: `${ENTITY}, name, bic, code, corrAcc, currentAcc, delegateName, delegatePosition, description, streetAddress, stateRegNo, stateRegDate, phone, ogrn, odataId, legalName, legalAddress, kpp, inn, fax, identification, individual Boolean, isMain Boolean`,
  annotation: `${ENTITY}, content, sheetId`,
  favorite: `${ENTITY}, entityType`,
  assignment: `${KEY}, path REQUIRED, roleId, userIds`,
  sheetRelation: `${ENTITY}, subSheetId, genSheetId, anchor`,
  normative: `${ENTITY}, description, maskedDescription, maskedTitle, flag, paragraph, requiredFlagMask, folder Boolean, originalDocument`,
  normative_group: `${ENTITY}, title, titleMask, descriptionMask, requiredFlagMask, documentNumber, url, number`,
  contract: `${ENTITY}, number, code, name, description, contractorId, odataId, validity Integer, objectIds, isFolder Boolean, folder Boolean`,
  form: `${KEY}, type, title, code, scheme, tags`,
  formInstance: `${KEY}, type, formId, title, parentId, owner, data, createdDate Integer, metadata, reviewers, isArchived Boolean`,
  checkboard: `${KEY}, type, formId, title, rowReferenceName, columnReferenceName`,
  tag: `${KEY}, type, title`,
  hook: `${KEY}, type, title, function, hookType, form, tags`,
  forgeDocument: `${KEY}, type, filename, token, urn`,
  inspectionRequest: `${KEY}, type, numberplate, status, title, description, calendarEventId, createdDate Integer, updatedDate Integer, startTime Integer, endTime Integer, relationsData, owner, reviewers, assignedTo, formInstanceId, typeId, isArchived Boolean`,
  inspectionRequestType: `${KEY}, type, formId, title, createdDate Integer, directusCollectionName`,
  calendarEvent: `${KEY}, type, comment, createdDate Integer, startTime Integer, endTime Integer, relationsData, owner, assignedTo`,
  dictionary: `${KEY}, type, dictionaryType, name, template, values`,
};

const isAttribute = (word: string): word is FieldAttributes => word in FieldAttributes;

export const installedTables: readonly DatabaseTable[] = Object.entries(TABLES).map(([tableName, columns]) => ({
  tableName,
  fields: columns.split(', ').map((column) => {
    const [name = '', ...words] = column.split(' ');
    const attributes = words.filter(isAttribute);
    const valueType = words.find((word) => !isAttribute(word)) ?? 'String';
    return { name, valueType, type: DatabaseFieldType.FIELD, attributes };
  }),
}));
