import parse, {
  attributesToProps,
  type DOMNode,
  domToReact,
  Element,
  type HTMLReactParserOptions,
} from 'html-react-parser';
import { createElement, Fragment, type ReactElement } from 'react';
import { canFollow } from '~/kernel/text/canFollow';

const STYLES = new Set(['b', 'strong', 'i', 'em']);
/** Matches every "<" that does not begin an allowed tag. */
const OTHER_TAGS = /<(?!\/?(?:b|strong|i|em|br|a)(?:\s[^<>]*|\/)?>)/gi;

const options: HTMLReactParserOptions = {
  replace(node) {
    if (!(node instanceof Element)) return undefined;
    const children = domToReact(node.children as DOMNode[], options);
    if (node.name === 'br') return <br />;
    if (STYLES.has(node.name)) return createElement(node.name, null, children);
    const { href, target = '_blank' } = node.attribs;
    if (!canFollow(href)) return <>{children}</>;
    return (
      <a {...attributesToProps({ href, target })} rel="noopener noreferrer">
        {children}
      </a>
    );
  },
};

/** Renders the bold and italic parts, line breaks and links of a text. Any other tag is shown as plain text. */
export function richText(text: string): string | ReactElement {
  const drawn = parse(text.replace(OTHER_TAGS, '&lt;'), options);
  return typeof drawn === 'string' ? drawn : <Fragment key={text}>{drawn}</Fragment>;
}
