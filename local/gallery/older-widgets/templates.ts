/**
 * Holds the markup of the sample widgets as strings keyed by template name, with small helpers for
 * the parts that repeat. The class names are a contract with the drawing code: `sample-due`,
 * `sample-contract` and the like are what taps are bound to, and the three empty divs in
 * `sample-calendars` each receive one calendar. The `{{include(...)}}` marks stay in the strings
 * as plain text here, since only `${...}` is filled in by TypeScript.
 */
const select = (name: string) =>
  `<div class="select-box ${name}">{{include(panes/button-with-icon)}}{{include(panes/select-list)}}</div>`;

/**
 * The text holds both languages, Russian before the bar and English after it. `name` may carry
 * several classes, as in `sample-button tq-btn-primary`, where the first finds the button and the
 * second styles it.
 */
const button = (name: string, text: string) =>
  `<button type="button" class="tq-btn ${name}" data-text="${text}"></button>`;

/**
 * The `kv-watch` attribute ties the class `tq-hide` to `isHidden` being true.
 */
const message = (name: string, text: string) =>
  `<span class="${name}" kv-watch='css(isHidden, {"true": "tq-hide"})' data-text="${text}"></span>`;

/** The widgets of this section, as page templates write them. */
export const templates = {
  'sample-widgets/filters': `
    <div>
      <div class="n-container-split-3">
        {{include(project/blocks-3-x/filter-block-3-2)}}
        {{include(project/blocks-3-x/search-block-3-1)}}
      </div>
    </div>`,
  'sample-widgets/controls': `
    <div>
      <h2 data-text="Выпадающие списки: обычный и закрытый для выбора|Drop-down lists: a usual one, and one that is locked"></h2>
      <div class="sample-line">${select('sample-order')}${select('sample-locked')}</div>
      <h2 data-text="Вкладки и панели|Tabs and panes"></h2>
      {{include(panes/simple-tabs)}}
      <p class="sample-panes">${message('sample-empty', 'Договоров пока нет|No contracts yet')}${message('sample-failed', 'Не удалось загрузить|Loading has failed')}</p>
      <h2 data-text="Поиск, поле, кнопки|Search, field, buttons"></h2>
      {{include(panes/search-block)}}
      <div class="sample-line">
        <div class="sample-field"><input aria-label="{{inputFieldDefault}}" /></div>
        ${button('sample-button tq-btn-primary', 'Создать|Create')}
        <span class="tq-btn sample-upload" data-text="Загрузить фото|Upload a photo"></span>
      </div>
    </div>`,
  'sample-widgets/task': `
    <div>
      {{include(project/task-path)}}
      <div class="sample-line">
        ${button('sample-contract', 'Договор|Contract')}${button('sample-job-type', 'Вид работ|Job type')}
      </div>
    </div>`,
  'sample-widgets/pickers': `
    <div>
      <div class="sample-line">
        ${button('sample-due', 'Срок|Due date')}${button('sample-start', 'Начало|Start date')}
        ${button('sample-time', 'Время|Time')}${button('sample-week', 'День недели|Day of the week')}
        ${button('sample-user', 'Участник|Member')}${button('sample-users', 'Участники|Members')}
      </div>
      <h2 data-text="Дата со временем, неделя, месяц|A date with its time, a week, a month"></h2>
      <div class="sample-line sample-calendars"><div></div><div></div><div></div></div>
    </div>`,
};
