import * as ng from '@angular/compiler';

type Names = ReadonlyMap<string, string>;

/**
 * Turns an Angular template into a module that draws it without Angular: its function gives the HTML of the moment
 * before anything has happened. `values` are what the template reads of its component; what is left out counts as empty,
 * and so does what only Angular can show.
 */
export function moduleOf(template: string): string {
  const { nodes, errors } = ng.parseTemplate(template, '');
  if (errors) throw new Error(errors.join('\n'));
  return `
    const escaped = (value) => String(value ?? '').replace(/[&<>"]/g, (sign) => '&#' + sign.charCodeAt(0) + ';');
    const attribute = (name, value) => value == null ? '' : \` \${name}="\${escaped(value)}"\`;
    const each = (items, drawn) => [...items ?? []].map(drawn).join('');
    export default (values, text, content = '') => ${markup(nodes, new Map())};`;
}

function markup(nodes: readonly ng.TmplAstNode[], outside: Names): string {
  const names = new Map(outside);
  const parts = nodes.map((node) => {
    if (node instanceof ng.TmplAstLetDeclaration) names.set(node.name, `(${code(node.value, names)})`);
    return drawn(node, names);
  });
  return `\`${parts.join('')}\``;
}

function drawn(node: ng.TmplAstNode, names: Names): string {
  if (node instanceof ng.TmplAstText) return fixed(node.value);
  if (node instanceof ng.TmplAstBoundText) return `\${escaped(${code(node.value, names)})}`;
  if (node instanceof ng.TmplAstContent) return '${content}';
  if (node instanceof ng.TmplAstElement) return element(node, names);
  if (node instanceof ng.TmplAstIfBlock) return `\${${choice(node.branches, names)}}`;
  if (node instanceof ng.TmplAstForLoopBlock) {
    const item = node.item.name;
    const row = markup(node.children, new Map(names).set(item, item));
    return `\${each(${code(node.expression, names)}, (${item}) => ${row})}`;
  }
  return '';
}

function element({ name, attributes, inputs, children }: ng.TmplAstElement, names: Names): string {
  const inside = `\${${markup(children, names)}}`;
  if (name === 'ng-container') return inside;
  const tag = name.replace(/^:\w+:/, ''); // ":svg:path"
  const own = attributes.map((one) => ` ${nameOf(one.name)}="${fixed(one.value)}"`);
  const bound = inputs.map(({ name: key, type, value }) => {
    const now = code(value, names);
    if (type === ng.BindingType.Style) return `\${attribute('style', ${now} && '${key}: ' + ${now})}`;
    const isFlag = type === ng.BindingType.Property && ['checked', 'selected'].includes(key);
    return `\${attribute('${nameOf(key)}', ${isFlag ? `${now} ? '' : null` : now})}`;
  });
  const start = `<${tag}${[...own, ...bound].join('')}>`;
  return tag === 'input' ? start : `${start}${inside}</${tag}>`;
}

/** Only what has an address looks like a link. */
const nameOf = (attribute: string) => (attribute === 'routerLink' ? 'href' : attribute);

function choice(branches: readonly ng.TmplAstIfBlockBranch[], names: Names): string {
  const [branch, ...others] = branches;
  if (!branch) return "''";
  if (!branch.expression) return markup(branch.children, names);
  const alias = branch.expressionAlias?.name ?? '_';
  const inside = markup(branch.children, new Map(names).set(alias, alias));
  return `((${alias}) => ${alias} ? ${inside} : ${choice(others, names)})(${code(branch.expression, names)})`;
}

/** An expression of the template in the page's own language. */
function code(ast: ng.AST, names: Names): string {
  const of = (part: ng.AST) => code(part, names);
  if (ast instanceof ng.ASTWithSource) return of(ast.ast);
  if (ast instanceof ng.Interpolation)
    return ast.strings
      .map((text, at) => {
        const next = ast.expressions[at];
        return JSON.stringify(text) + (next ? ` + (${of(next)} ?? '') + ` : '');
      })
      .join('');
  if (ast instanceof ng.BindingPipe) return ast.name === 'translate' ? `text(${of(ast.exp)})` : of(ast.exp);
  if (ast instanceof ng.PropertyRead || ast instanceof ng.SafePropertyRead) {
    if (!(ast.receiver instanceof ng.ImplicitReceiver)) return `${of(ast.receiver)}?.${ast.name}`;
    return names.get(ast.name) ?? `values.${ast.name}`;
  }
  if (ast instanceof ng.Call) return `${of(ast.receiver)}?.(${ast.args.map(of).join()})`;
  if (ast instanceof ng.Conditional)
    return `(${of(ast.condition)} ? ${of(ast.trueExp)} : ${of(ast.falseExp)})`;
  if (ast instanceof ng.PrefixNot) return `!${of(ast.expression)}`;
  if (ast instanceof ng.Binary) return `(${of(ast.left)} ${ast.operation} ${of(ast.right)})`;
  if (ast instanceof ng.ParenthesizedExpression) return of(ast.expression);
  if (ast instanceof ng.LiteralArray) return `[${ast.expressions.map(of).join()}]`;
  if (ast instanceof ng.LiteralPrimitive) return JSON.stringify(ast.value) ?? 'undefined';
  return 'undefined';
}

/** Text that stands in the template, inside a template literal. */
const fixed = (text: string) => text.replace(/[&<>"`$\\]/g, (sign) => `&#${sign.charCodeAt(0)};`);
