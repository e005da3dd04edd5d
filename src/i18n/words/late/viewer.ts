import type { Words } from '../../Words';

export const viewer: Words = {
  viewer: {
    'select-bar': {
      info: ['Выбрано: %s ', 'Selected %s '],
      num: ['элемент', 'item'],
      gen: ['элемента', 'items'],
      plu: ['элементов', 'items'],
      remove: ['Удалить', 'Delete'],
      selectAll: ['Выбрать все', 'Select all'],
      deselectAll: ['Снять выбор', 'Deselect'],
    },
    selectBeforeWarn: { taskClone: ['Сначала выберите замечание', 'First select the issue'] },
    formerVersion: ['Прежняя версия листа', 'Former version of this sheet'],
    incomplete: ['Лист загружен не полностью', 'This sheet is not fully loaded'],
    loaded: ['Загружено', 'Loaded'],
    state: { drawing: ['Отрисовка...', 'Drawing...'] },
    error: {
      noSheet: ['Не удалось загрузить лист', 'The sheet could not be loaded'],
      notOnDevice: [
        'Этого документа нет на устройстве. Он откроется, когда появится связь',
        'This document is not on the device. It opens when there is a connection',
      ],
      noManifest: ['Не найдены данные листа', "The sheet's data is missing"],
      noChunk: [
        'Часть листа не загрузилась: чертёж неполный',
        'Part of the sheet could not be loaded: the drawing is incomplete',
      ],
      noImage: [
        'Изображение на листе не загрузилось: чертёж неполный',
        'An image on the sheet could not be loaded: the drawing is incomplete',
      ],
    },
    fit: ['Весь лист', 'Fit'],
    textPlaceholder: ['Введите текст', 'Type a text'],
    /** By the names of the tools. */
    tools: {
      scaleTool: ['Масштаб', 'Zoom'],
      move: ['Перемещение', 'Move'],
      select: ['Выбор', 'Select'],
      'size-tool': ['Толщина линии', 'Line width'],
      'color-pick': ['Цвет', 'Colour'],
      anno: ['Пометки', 'Annotations'],
      'anno-arrow': ['Стрелка', 'Arrow'],
      'anno-box': ['Рамка', 'Box'],
      'anno-circle': ['Круг', 'Circle'],
      'anno-cloud': ['Облако', 'Cloud'],
      'anno-cross': ['Крест', 'Cross'],
      'anno-line': ['Линия', 'Line'],
      'anno-pen': ['Карандаш', 'Pen'],
      'anno-text': ['Текст', 'Text'],
      'anno-polygon': ['Многоугольник', 'Polygon'],
      'anno-image': ['Метка', 'Pin'],
      'zoom-to': ['Увеличить область', 'Zoom to an area'],
      groupEdit: ['Изменить пометки', 'Edit the marks'],
      measure: ['Измерения', 'Measuring'],
      'anno-mea-line': ['Длина', 'Length'],
      'anno-mea-box': ['Площадь', 'Area'],
      'anno-mea-unit': ['Задать масштаб', 'Set the scale'],
    },
  },
};
