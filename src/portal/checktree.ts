export type Id = number | string;
export type TreeRow = {
  readonly id: Id;
  readonly name: string;
  readonly checked?: boolean;
  /** The row above; none, or one that is not there, makes a row of the top level. */
  readonly parentId?: Id | null;
};
export type TreeNode = { readonly id: string; readonly name: string; readonly checked: boolean };
export type TreeSettings = {
  /** After every change of a check box by hand. */
  onCheck(event: Event, treeId: string, node: TreeNode): void;
};

/** Makes a list element a tree of check boxes. Ticking one changes neither those above nor those below. */
export function buildTree(tree: HTMLElement, settings: TreeSettings, rows: readonly TreeRow[]): void {
  const items = rows.map(newItem);
  const byId = new Map(rows.map(({ id }, index) => [String(id), items[index]]));
  rows.forEach(({ parentId }, index) => {
    const item = items[index];
    const parent = byId.get(String(parentId));
    // Rows that name each other would hide each other.
    (parent && !item.contains(parent) ? listBelow(parent) : tree).append(item);
  });
  tree.addEventListener('change', (event) =>
    settings.onCheck(event, tree.id, nodeOf(event.target as HTMLInputElement)),
  );
}

export const boxesOf = (tree: Element) => [...tree.querySelectorAll<HTMLInputElement>('input')];

export const nodeOf = (box: HTMLInputElement): TreeNode => ({
  id: box.value,
  name: box.parentElement?.textContent ?? '',
  checked: box.checked,
});

function newItem({ id, name, checked = false }: TreeRow): HTMLElement {
  const item = document.createElement('li');
  const label = document.createElement('label');
  const box = Object.assign(document.createElement('input'), {
    type: 'checkbox',
    value: String(id),
    checked,
  });
  label.append(box, name);
  item.append(label);
  return item;
}

function listBelow(item: HTMLElement): Element {
  const last = item.lastElementChild;
  if (last?.localName === 'ul') return last;
  const list = document.createElement('ul');
  item.append(list);
  return list;
}
