export function makeDiv(className: string, ...children: (Node | string)[]): HTMLDivElement {
  const div = document.createElement('div');
  div.className = className;
  div.append(...children);
  return div;
}
