/*
 * Builds blocks of lists and trees, turns what is chosen in them into texts, and rebuilds the
 * blocks that depend on a choice. The document is the only store: class names such as `dvMaster_3`
 * and `Sequence_2` carry number and order, and the getters read options and boxes afresh. A change
 * in a list comes through the listener on the document, one in a tree through
 * `page.setting.onCheck`; both can lead to `rebind`, which asks the portal and builds anew.
 * Loading sets `flag` and `setting` on the window, so a page must set its own values afterwards.
 */
import {
  boxesOf,
  buildTree,
  nodeOf,
  type Id,
  type TreeNode,
  type TreeRow,
  type TreeSettings,
} from './checktree';

/**
 * The master-data picker of the organisations' web portal: one block for each master, such as region or department, in
 * which somebody chooses among its data. The client only ships it. Portal pages load this script, hold an element of the
 * class "Main", and call what stands in `picker` as functions of the page.
 */

type Row = TreeRow & {
  /** Both are read on the first row only, and hold for the whole block. */
  readonly isPrimary?: boolean;
  readonly sequence?: Id;
};
export type MasterRecord = {
  readonly MasterID: Id;
  readonly MasterName: string;
  readonly typeOfView: string;
  readonly Masters: readonly Row[];
};
/** A master whose data depend on what is chosen elsewhere. */
export type DependentMaster = {
  readonly id: Id;
  readonly MasterName: string;
  readonly sequence: Id;
  readonly typeOfView: string;
  readonly lstAuthority: readonly Row[] | null;
};
type AccessSettings = Partial<
  Record<'allMasterAccess' | 'selfAccess' | 'visibleInReportData' | 'visibleInReportFilter', boolean>
>;
type ListBuilder = (masterId: Id, name: string, sequence: Id, rows: readonly Row[]) => void;

/** What the page itself may read and set. */
const page = window as unknown as {
  /**
   * A tree keeps the object that stands here when it is built; putting another one here later
   * reaches only trees built after that.
   */
  setting: TreeSettings;
  /** 1: whatever is built from now on can only be read. */
  flag: Id;
};
const isReadOnly = () => String(page.flag) === '1';

// ---- Building ----

function callMasterData(masters: readonly MasterRecord[]): void {
  buildMasters(masters, createListForAuthority);
}

function callMasterDataOnEdit(
  _path: string,
  MasterNames: unknown,
  DomainID: unknown,
  UserCode: unknown,
  ids: unknown,
  bindmasterdatawithcheck: string,
): void {
  // The names of the parameters are the keys of the request, so renaming `ids` or `MasterNames`
  // would change what the service receives.
  const request = { MasterNames, Ref_Domain_ID: DomainID, User_Code: UserCode, ids };
  const address = `/service/BindMasters.asmx/${bindmasterdatawithcheck}`;
  buildMasters(askNow<MasterRecord>(address, JSON.stringify(request)), createListForAuthorityOnEdit);
}

function callMasterDataOnEditExecutive(
  ...[path, names, domain, user, ids, method, Eflag]: [...Parameters<typeof callMasterDataOnEdit>, Id]
): void {
  // Must come before the build, since the builders read the flag while they work. It stays set, so
  // blocks built later are locked too.
  page.flag = Eflag;
  callMasterDataOnEdit(path, names, domain, user, ids, method);
}

function buildMasters(masters: readonly MasterRecord[], buildList: ListBuilder): void {
  for (const { MasterID, MasterName, typeOfView, Masters } of masters) {
    const [there] = elementsOf(MasterID);
    // A master that is already there is only shown again: its rows and choices stay, and the rows
    // that came now are ignored.
    if (there) {
      there.hidden = false;
      there.style.display = 'block';
      continue;
    }
    const sequence = Masters?.[0]?.sequence ?? 0;
    if (typeOfView === 'TreeView') createTreeForAuthority(MasterID, MasterName, sequence, Masters);
    if (typeOfView === 'ListView') buildList(MasterID, MasterName, sequence, Masters);
  }
}

const createListForAuthority: ListBuilder = (masterId, name, sequence, rows) => {
  if (!rows?.length) return;
  const list = newList(masterId, rows, () => ({}));
  const parts = [selectAllBox(masterId, 'check select_all'), list, requiredMessage()];
  place(newBlock(masterId, name, sequence, 'dvMasterList col-md-6', parts), masterId, sequence, rows, true);
};

const createListForAuthorityOnEdit: ListBuilder = (masterId, name, sequence, rows) => {
  if (!rows?.length) return;
  const parts = [selectAllBox(masterId, ''), newList(masterId, rows, asStored), requiredMessage()];
  const block = newBlock(masterId, name, sequence, 'dvMasterList', parts);
  block.style.border = '1px solid #ccc';
  // A disabled field set locks the list and its "Select All" at once, while the selected options
  // can still be read. The getters find the block inside by its own class; `outermost` leads back
  // to the frame when the block is replaced or removed.
  const frame = element('fieldset', { className: 'readOnlyMaster', disabled: true });
  if (isReadOnly()) frame.append(block);
  place(isReadOnly() ? frame : block, masterId, sequence, rows);
};

function createhtmlForList(
  masterId: Id,
  name: string,
  sequence: Id,
  rows: readonly Row[],
  settings?: AccessSettings | null,
  isModify?: string,
): void {
  if (!rows?.length) return;
  const selectAll = selectAllBox(masterId, 'check select_all');
  const parts = [selectAll, newList(masterId, rows, asStored)];
  place(newBlock(masterId, name, sequence, 'dvMasterList col-md-6', parts), masterId, sequence, rows);
  // Works only after `place`, because `tick` looks for the id in the document.
  if (rows.every(({ checked }) => checked)) tick(`selectAll_${masterId}`);

  const none = rows.find(isNA);
  // The 'NA' row is hidden in the list; the page's own box, if there is one, takes the id of that
  // row, or 0 when no such row came. It is ticked only when `isModify` is '1'.
  const noneBox = boxWithId(`chk_NA_${masterId}`);
  if (noneBox) noneBox.value = String(none?.id ?? 0);
  if (isModify === '1' && none?.checked) tick(`chk_NA_${masterId}`);
  if (settings?.allMasterAccess) tick(`allMaster_${masterId}`);
  if (settings?.selfAccess) tick(`self_${masterId}`);
  if (settings?.visibleInReportData) tick(`chkData_${masterId}`);
  if (settings?.visibleInReportFilter) tick(`chk_${masterId}`);
}

const createTreeForAuthority: ListBuilder = (masterId, name, sequence, rows) =>
  createhtmlForTree(rows ?? [], masterId, `treeDemo_${masterId}`, name, sequence);

function createhtmlForTree(
  master: MasterRecord | DependentMaster | readonly Row[],
  masterId: Id,
  treeId: string,
  name: string,
  sequence: Id,
): void {
  // Three shapes are taken: a dependent master, a stored one, or the bare rows. `in` looks for a
  // property name, so an array matches neither test and is used as it is.
  const rows = 'lstAuthority' in master ? master.lstAuthority : 'Masters' in master ? master.Masters : master;
  if (!rows?.length) return;
  const tree = element('ul', { id: treeId, className: 'masterTree' });
  const wrapper = element('div', { className: 'masterTreeBackground left' });
  const selectAll = selectAllBox(masterId, 'check select_all');
  wrapper.append(tree);
  buildTree(tree, page.setting, rows);
  if (isReadOnly()) {
    Object.assign(tree.style, { opacity: '0.6', pointerEvents: 'none' });
    // The keyboard and "Select All" would still change it.
    for (const box of [...boxesOf(tree), ...boxesOf(selectAll)]) box.disabled = true;
  }
  const block = newBlock(masterId, name, sequence, 'col-md-6', [selectAll, wrapper, requiredMessage()]);
  // `classList.add` throws on an empty text or one with a space, so the number of a master must be
  // neither.
  block.querySelector('.lblMasterName')?.classList.add(String(masterId));
  place(block, masterId, sequence, rows, true);
}

function newBlock(masterId: Id, name: string, sequence: Id, classes: string, parts: readonly Element[]) {
  // These classes are the block's data: `masterOf` and `elementsOf` read the number, `place` the
  // sequence, and `blockOf` looks for `Master`. Trees lack `dvMasterList`, which is how
  // `treeBlocks` tells them from lists. A space inside the number would split its class in two.
  const block = element('div', {
    className: `Sequenceloop Sequence_${sequence} dvMaster_${masterId} ${classes} Master`,
    role: 'group',
    ariaLabel: name,
  });
  const label = element('label', { className: 'lblMasterName', textContent: name });
  if (parts.some(({ id }) => id === `select_${masterId}`)) label.htmlFor = `select_${masterId}`;
  block.append(label, ...parts);
  return block;
}

function newList(masterId: Id, rows: readonly Row[], look: (row: Row) => Partial<HTMLOptionElement>) {
  // `multiple` is set before the options are added; a list of single choice would keep only one of
  // several selected rows.
  const list = element('select', { id: `select_${masterId}`, className: 'lstSelect', multiple: true });
  for (const row of rows) list.add(Object.assign(new Option(row.name, String(row.id)), look(row)));
  return list;
}

const isNA = ({ name }: Row) => name === 'NA';
const asStored = (row: Row) => ({ hidden: isNA(row), selected: !!row.checked });

function selectAllBox(masterId: Id, labelClass: string): HTMLElement {
  const zone = element('div', { className: 'zoneselect_all' });
  const label = element('label', { className: labelClass });
  label.append(
    element('input', { type: 'checkbox', id: `selectAll_${masterId}`, className: 'selectAll' }),
    'Select All',
  );
  zone.append(label);
  return zone;
}

/** The page's own validation shows it. */
function requiredMessage(): HTMLElement {
  const message = element('span', { className: 'requiredMessage', textContent: '*Field is required.' });
  Object.assign(message.style, { color: 'red', display: 'none' });
  return message;
}

// ---- Places ----

/** Puts a block where its master's old one stands, or else where its sequence number belongs. */
function place(
  block: HTMLElement,
  masterId: Id,
  sequence: Id,
  rows: readonly Row[],
  fillsPlaceholder = false,
) {
  const main = document.querySelector('.Main');
  if (!main) return;
  const blocks = [...main.querySelectorAll<HTMLElement>('.Sequenceloop')];
  const numberOf = ({ className }: Element) => Number(/(?:^|\s)Sequence_(\S+)/.exec(className)?.[1]);
  const old = elementsOf(masterId).find((one) => blocks.includes(one));
  // Sequence 5 among 3, 5, 7 goes right after 3, the last lower one, and so before the 5 that is
  // there. With no lower and no higher block it goes last.
  const lower = blocks.findLast((one) => numberOf(one) < Number(sequence));
  const higher = blocks.find((one) => numberOf(one) > Number(sequence));
  // The old block is tried first, so a rebuilt master keeps its position even if its sequence has
  // changed. A placeholder, an element with the master's class that is no block, is filled only
  // while `.Main` holds no block at all.
  if (old) outermost(old).replaceWith(block);
  else if (lower) outermost(lower).after(block);
  else if (higher) outermost(higher).before(block);
  else if (blocks.length) outermost(blocks[blocks.length - 1]).after(block);
  else ((fillsPlaceholder && elementsOf(masterId)[0]) || main).append(block);
  // A filled placeholder has the same class and comes before the block inside it, so the last
  // match is the block. `rows` must not be empty here; the builders return before that.
  elementsOf(masterId)
    .at(-1)
    ?.classList.add(rows[0].isPrimary ? 'Primary' : 'Secondary');
}

/** A block, or the field set that locks it. */
const outermost = (block: Element) => block.closest('.readOnlyMaster') ?? block;
/**
 * Copied into an array because the collection is live: removing elements while going through it
 * would skip some. The class matches whole, so master 1 does not find master 12.
 */
const elementsOf = (masterId: Id) =>
  [
    ...(document.querySelector('.Main')?.getElementsByClassName(`dvMaster_${masterId}`) ?? []),
  ] as HTMLElement[];
const removeMaster = (masterId: Id) => elementsOf(masterId).forEach((one) => outermost(one).remove());

// ---- What is chosen ----

const listBlocks = () => [...document.querySelectorAll('.dvMasterList')];
const treeBlocks = () => [...document.querySelectorAll('.Sequenceloop:not(.dvMasterList)')];
const masterOf = (block: Element) => /(?:^|\s)dvMaster_(\S+)/.exec(block.className)?.[1] ?? '';
const chosenIn = (block: Element) => [
  ...(block.querySelector<HTMLSelectElement>('.lstSelect')?.selectedOptions ?? []),
];
const checkedIn = (place: Element) =>
  boxesOf(place)
    .map(nodeOf)
    .filter(({ checked }) => checked);
/**
 * Keeps "Select All" and the page's own boxes elsewhere in the block out of the result. The tree
 * itself may be passed as well and is then returned as it is.
 */
const treeOf = (block: Element) => block.querySelector('.masterTree') ?? block;

const chosenIds = (block: Element) => chosenIn(block).map(({ value }) => value);
const chosenNames = (block: Element) => chosenIn(block).map(({ text }) => text);
const checkedIds = (block: Element) => checkedIn(treeOf(block)).map(({ id }) => id);
const checkedNames = (block: Element) => checkedIn(treeOf(block)).map(({ name }) => name);

const isTicked = (place: Element | null, name: string) =>
  !!place?.querySelector<HTMLInputElement>(`.${name}`)?.checked;
const withBars = (ids: readonly string[]) => ids.map((id) => `${id}|`).join('');
const noneOf = (block: Element) =>
  isTicked(block, 'NA') ? `${block.querySelector<HTMLInputElement>('.NA')?.value}|` : '';

function getSelectedNodesOfList(): string {
  const entries = listBlocks().map((block) => {
    const ids = chosenIds(block);
    // True when exactly one option is not chosen: 4 options with 3 chosen leave 1.
    const hasAllData = block.querySelectorAll('option').length - ids.length === 1;
    const flags = [isTicked(block, 'InReport'), isTicked(block, 'self'), hasAllData].join('~');
    return `${masterOf(block)}~${flags}~${noneOf(block)}${withBars(ids)},`;
  });
  return entries.join('');
}

function getCheckedNodesofTree(): string {
  const entries = treeBlocks().map((block) => {
    const ids = checkedIds(block);
    const wrapper = treeOf(block).parentElement;
    const flags = [isTicked(wrapper, 'InReport'), isTicked(wrapper, 'self'), false].join('~');
    // Ticked 5 and 7 in master 12 give `12~false~false~false~,5|7|,` when no flag is set; a tree
    // with nothing ticked gives `,,`, so each tree still has its entry.
    return `${ids.length ? `${masterOf(block)}~${flags}~` : ''},${noneOf(block)}${withBars(ids)},`;
  });
  return entries.join('');
}

function getAllMasterandDataId(): string {
  const entries = listBlocks().map(
    (block) => `${masterOf(block)}~${noneOf(block)}${withBars(chosenIds(block))},`,
  );
  return `${entries.join('')},`;
}

function getAllMasterandDataIdCommaSeprated(): string {
  const lists = listBlocks().flatMap(chosenIds).join(',');
  const trees = treeBlocks().flatMap(checkedIds).filter(Boolean).join(',');
  // The comma after the lists stays when no tree has a choice, as in `10,11,12,`. With nothing
  // chosen in the lists it is left out.
  return lists ? `${lists},${trees}` : trees;
}

/**
 * Joining arrays of arrays puts commas at both levels; a block without a choice leaves an empty
 * place, as in `A,B,,C`.
 */
const getAllMasterandDataNameCommaSeprated = () =>
  `${listBlocks().map(chosenNames).join(',')},${treeBlocks().map(checkedNames).join(',')}`;

const isNamed = (name: string) => (block: Element) =>
  block.querySelector('.lblMasterName')?.textContent === name;

function getSingleMasterandDataIdCommaSeprated(name: string): string {
  const lists = listBlocks().filter(isNamed(name)).map(chosenIds);
  const trees = treeBlocks().filter(isNamed(name)).map(checkedIds);
  return `${lists.filter(({ length }) => length).join(',')},${trees.join(',')}`;
}

function getSingleMasterandDataNameCommaSeprated(name: string): string {
  const lists = listBlocks().filter(isNamed(name)).map(chosenNames);
  return `${lists.join(',')},${treeBlocks().filter(isNamed(name)).map(checkedNames).join(',')}`;
}

function getCheckedNodesofTreeForSingleMaster(treeId: string): string {
  const tree = document.getElementById(treeId);
  return tree
    ? checkedIds(tree)
        .map((id) => `,${id}`)
        .join('')
    : '';
}

// ---- Choosing ----

const blockOf = (part: Element | null) => part?.closest('.Master');

/**
 * Sets hidden options too and fires no change event, so `selectAllChanged` has to run
 * `listChanged` itself afterwards.
 */
function setAllListBoxItemSelected(selectAll: HTMLInputElement): void {
  for (const option of blockOf(selectAll)?.querySelectorAll('option') ?? [])
    option.selected = selectAll.checked;
}

function setAllcheckboxSelectedforListBox(list: HTMLSelectElement): void {
  const selectAll = blockOf(list)?.querySelector<HTMLInputElement>('.selectAll');
  if (selectAll)
    selectAll.checked = [...list.options].every(({ text, selected }) => text === 'NA' || selected);
}

function setSelectAllCheckBox(treeId: string): void {
  const tree = document.getElementById(treeId);
  const selectAll = blockOf(tree)?.querySelector<HTMLInputElement>('.selectAll');
  if (tree && selectAll)
    selectAll.checked = boxesOf(tree)
      .map(nodeOf)
      .every(({ name, checked }) => name === 'NA' || checked);
}

/** `chain` holds the masters whose change led here: masters that depend on each other would go on for ever. */
function listChanged(list: HTMLSelectElement, chain: readonly string[] = []): void {
  setAllcheckboxSelectedforListBox(list);
  const block = blockOf(list);
  const ids = block ? chosenIds(block) : [];
  // Choosing 10 and 11 in master 1 asks for `1~10,11`. With nothing chosen no question goes out,
  // and the dependent masters stay as they were.
  if (block && ids.length) rebind(masterOf(block), ids[0], `${masterOf(block)}~${ids.join(',')}`, chain);
}

function selectAllChanged(selectAll: HTMLInputElement): void {
  const block = blockOf(selectAll);
  const list = block?.querySelector<HTMLSelectElement>('.lstSelect');
  if (list) {
    setAllListBoxItemSelected(selectAll);
    listChanged(list);
  } else if (block) for (const box of boxesOf(treeOf(block))) box.checked = selectAll.checked;
}

function onCheck(_event: Event, treeId: string, node: TreeNode): void {
  const tree = document.getElementById(treeId);
  const block = blockOf(tree);
  if (!tree || !block) return;
  const masterId = masterOf(block);
  setSelectAllCheckBox(treeId);
  // Once the last tick is gone, the dependent masters are asked for without a filter, by all list
  // choices and the item just cleared, such as `2~,,,1~7`. Otherwise they are narrowed, but only
  // while the page's box for this master, such as `Master_1`, is ticked.
  if (!checkedIds(block).length)
    void showUnfiltered(tree, `${getAllMasterandDataId()},${masterId}~${node.id}`);
  else if (boxWithId(`Master_${masterId}`)?.checked)
    rebind(masterId, node.id, `${masterId}~${getCheckedNodesofTreeForSingleMaster(treeId)}`);
}

/** Narrows the masters that depend on this one to what is chosen in it. */
function rebind(masterId: string, dataId: Id, search: string, before: readonly string[] = []): void {
  // A copy, not a push into the caller's array, so each branch knows only its own ancestors. If 1
  // changes 2 and the reply for 2 names 1 again, the chain 1, 2 stops it.
  const chain = [...before, masterId];
  for (const master of askNow<DependentMaster>(`${services}ForUserSide`, searchBody(search))) {
    const { id, MasterName, sequence, typeOfView, lstAuthority } = master;
    if (chain.includes(String(id))) continue;
    if (typeOfView === 'TreeView' && lstAuthority?.length) {
      // Without the ticked box the tree stays as it is. `place` swaps the old block, so nothing is
      // removed first; the new id names the first chosen item, as in `treeDemo_4_10`.
      if (boxWithId(`Master_${id}`)?.checked)
        createhtmlForTree(master, id, `treeDemo_${id}_${dataId}`, MasterName, sequence);
    } else if (typeOfView === 'TreeView') removeMaster(id);
    else if (typeOfView === 'ListView') {
      // Removed even when no rows come, since `createhtmlForList` then builds nothing and the old
      // list would stay.
      removeMaster(id);
      createhtmlForList(id, MasterName, sequence, lstAuthority ?? []);
      const list = document.getElementById(`select_${id}`);
      // Rows that arrive already checked are a choice too, so the change is passed on down the
      // chain.
      if (list) listChanged(list as HTMLSelectElement, chain);
    }
  }
}

/** Nothing is chosen in a tree any more: what depends on it comes whole again. */
async function showUnfiltered(tree: Element, search: string): Promise<void> {
  const masters = await ask<DependentMaster>(services, searchBody(search));
  // Whoever has ticked something meanwhile has narrowed them anew.
  if (checkedIn(tree).length) return;
  for (const { id, MasterName, sequence, typeOfView, lstAuthority } of masters) {
    // Also clears a master that now comes without rows, for which the builders do nothing.
    removeMaster(id);
    const build = typeOfView === 'TreeView' ? createTreeForAuthority : createListForAuthority;
    build(id, MasterName, sequence, lstAuthority ?? []);
  }
}

// ---- The portal's services; a failed call leaves the page as it is ----

const services = '/Admin/AuthorityManagementDetails.aspx/getChildMasterandThierData';
const searchBody = (search: string) => `{ 'searchString':'${search}' }`;
const contentType = 'application/json; charset=utf-8';
const rowsOf = <T>(reply: { d?: readonly T[] } | null) => (Array.isArray(reply?.d) ? (reply.d as T[]) : []);

/** Waits for the reply: portal pages read the picker right after they have called it. */
function askNow<T>(address: string, body: string): readonly T[] {
  const request = new XMLHttpRequest();
  // The third argument makes the request synchronous: `send` returns with the reply, and the page
  // stands still until then.
  request.open('POST', address, false);
  request.setRequestHeader('Content-Type', contentType);
  // A failed connection and a reply that is not JSON both throw here and end as an empty list, on
  // which the callers neither build nor remove anything.
  try {
    request.send(body);
    return request.status === 200 ? rowsOf<T>(JSON.parse(request.responseText)) : [];
  } catch {
    return [];
  }
}

async function ask<T>(address: string, body: string): Promise<readonly T[]> {
  try {
    const reply = await fetch(address, { method: 'POST', headers: { 'Content-Type': contentType }, body });
    return reply.ok ? rowsOf<T>(await reply.json()) : [];
  } catch {
    return [];
  }
}

// ---- Helpers ----

function element<K extends keyof HTMLElementTagNameMap>(
  name: K,
  values: Partial<HTMLElementTagNameMap[K]>,
): HTMLElementTagNameMap[K] {
  return Object.assign(document.createElement(name), values);
}
const boxWithId = (id: string) => document.getElementById(id) as HTMLInputElement | null;
function tick(id: string): void {
  const box = boxWithId(id);
  if (box) box.checked = true;
}

// One listener on the document serves blocks built at any later time. The boxes of a tree pass
// through here too but match neither class, as their tree has its own listener.
document.addEventListener('change', ({ target }) => {
  if (!(target instanceof Element) || !target.closest('.Main')) return;
  if (target.matches('.lstSelect')) listChanged(target as HTMLSelectElement);
  if (target.matches('.selectAll')) selectAllChanged(target as HTMLInputElement);
});

/**
 * The keys become global names that pages call, so renaming one breaks them. Inside, the functions
 * call each other directly: replacing one on the window changes nothing here.
 */
export const picker = {
  callMasterData,
  callMasterDataOnEdit,
  callMasterDataOnEditExecutive,
  createListForAuthority,
  createListForAuthorityOnEdit,
  createhtmlForList,
  createTreeForAuthority,
  createhtmlForTree,
  getSelectedNodesOfList,
  getCheckedNodesofTree,
  getAllMasterandDataId,
  getAllMasterandDataIdCommaSeprated,
  getAllMasterandDataNameCommaSeprated,
  getSingleMasterandDataIdCommaSeprated,
  getSingleMasterandDataNameCommaSeprated,
  getCheckedNodesofTreeForSingleMaster,
  setAllListBoxItemSelected,
  setAllcheckboxSelectedforListBox,
  setSelectAllCheckBox,
  onCheck,
};
Object.assign(window, picker, { flag: 0, setting: { onCheck } });
