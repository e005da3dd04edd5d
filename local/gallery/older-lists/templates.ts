/**
 * Builds the page templates of the sample lists from shared pieces of markup. The pieces are put
 * together once on import, while the double braces and the kv-watch attributes stay in the text
 * for the template engine. The class names are a contract with the draw functions: drawPages
 * writes to "sample-count", and drawSelection toggles "n-empty-list". A row takes markup for both
 * of its ends, so the selection passes a tick and a menu, and the groups only a tick.
 */
const row = (before = '', after = '') => `
  <div class="def-item list-item" tabindex="0" kv-watch="data-attr(id, id)">
    ${before}
    <i class="sample-state" kv-watch="css-class-name(state)"></i>
    <div class="def-title">
      <div class="def-title-sub-t" kv-watch="escape(title)"></div>
      <div class="def-title-sub-b" kv-watch="escape(note)"></div>
    </div>
    ${after}
  </div>`;

/**
 * Bound to the two selection fields that toRow fills. A verified task has canSelect false, which
 * gives its box the class "disabled".
 */
const tick = `
  <div class="def-checkbox" kv-watch='css(canSelect, {"false": "disabled"})'>
    <label class="checkbox checkbox-container"><input type="checkbox" aria-label="{{controls.select}}" kv-watch="change(isSelected)" /></label>
  </div>`;

/**
 * The class "sample-menu" is what the click handler of drawSelection checks to open the menu
 * instead of the row.
 */
const menu = `
  <button type="button" class="sample-menu x-icon-ellipsis" aria-label="{{controls.menu}}"></button>`;

/**
 * Hidden once isAllShown is true, with a spinner while showLoader is. The pages template has a
 * button of its own without these bindings, which starts out hidden.
 */
const showMore = `
  <div class="show-more" kv-watch='css(isAllShown, {"true": "tq-hide"})'>
    <button type="button" class="do-show-more btn-link" kv-watch='css(showLoader, {"true": "ui-show-spinner"})'>{{loading.loadMore}}</button>
  </div>`;

/** The lists of this section, as page templates write them. */
export const templates = {
  'sample-lists/selection': `
    <div>
      <div class="n-container-split-3">
        {{include(project/blocks-3-x/empty-block-3-2)}}
        {{include(project/blocks-3-x/search-block-3-1)}}
      </div>
      {{include(panes/list-control)}}
      <div class="list" kv-watch='css(isCheckboxesHidden, {"true": "hide-checkboxes", "false": "show-checkboxes"})'>
        <div class="def-list" kv-watch="repeat(items)">${row(tick, menu)}</div>
      </div>
      ${showMore}
      <p class="n-empty-list tq-hide">{{system.searchNoResult}}</p>
    </div>`,
  'sample-lists/pages': `
    <div class="def-list-container def-view-type" data-id="tasks">
      <div class="n-top-content"><strong class="sample-count"></strong>{{include(project/archive-item-top)}}</div>
      <div class="def-list" kv-watch="repeat(items)">${row('', '{{include(project/delete-item-td)}}')}</div>
      <div class="show-more"><button type="button" class="do-show-more btn-link tq-hide">{{loading.loadMore}}</button></div>
    </div>`,
  'sample-lists/groups': `
    <div>
      <div kv-watch="repeat(items)">
        <section kv-watch='css-class-name(type, group-); css(isHidden, {"true": "tq-hide"})'>
          <h2></h2>
          <div class="list def-list" kv-watch="repeat(items)">${row(tick)}</div>
          ${showMore}
        </section>
      </div>
    </div>`,
  'sample-lists/comments': '<div>{{include(edit-task-v2/blocks/tab-comments)}}</div>',
  'sample-lists/found': `
    <div>
      {{include(project/blocks-3-x/search-block-3-1)}}
      {{include(selection/loading)}}
      <div class="def-list templates-list" kv-watch="repeat(items)">
        <div class="def-item" tabindex="0"><div class="def-title" kv-watch="escape(viewTitle)"></div></div>
      </div>
      <p class="n-empty-list sample-no-result">{{system.searchNoResult}}</p>
    </div>`,
};
