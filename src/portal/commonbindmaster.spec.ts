/*
 * Runs the picker against a portal that exists only in memory. The blocking request and `fetch`
 * both end in `answer`, which looks the question up in `portal` and notes it in `asked`; a test
 * sets the replies, acts on the page's elements, then reads the blocks or the texts. Body,
 * replies, log and read-only flag are reset before each test, while the script is loaded once, so
 * its listener on the document serves all of them.
 */
import { picker, type DependentMaster, type MasterRecord } from './commonbindmaster';

type Reply = readonly DependentMaster[] | readonly MasterRecord[] | 'fails';
const changed = '/Admin/AuthorityManagementDetails.aspx/getChildMasterandThierData';
const page = window as unknown as { flag: number };

/** What the portal answers, by what is asked of it; and what was asked. */
let portal: Record<string, Reply>;
let asked: string[];

const answer = (address: string, body: string) => {
  // The key is the search text alone: the body `{ 'searchString':'1~10' }` is looked up as `1~10`.
  // A body of another form, such as the JSON that asks for stored data, is its own key.
  const question = /'searchString':'(.*)' }$/.exec(body)?.[1] ?? body;
  asked.push(`${address.replace(changed, '')} ${question}`);
  // A question without a reply gets an empty list, so a test names only those that matter to it;
  // 'fails' gives status 500 with a text that is not JSON.
  const d = portal[question] ?? [];
  return d === 'fails' ? { status: 500, text: 'Out of order' } : { status: 200, text: JSON.stringify({ d }) };
};

beforeEach(() => {
  document.body.innerHTML = '<div class="Main"></div>';
  // The flag lives on the window, not in the body, so a test that locks the picker would lock the
  // next one as well.
  page.flag = 0;
  portal = {};
  asked = [];
  vi.stubGlobal(
    'XMLHttpRequest',
    class {
      status = 0;
      responseText = '';
      private address = '';
      open(_method: string, address: string) {
        this.address = address;
      }
      setRequestHeader() {}
      send(body: string) {
        ({ status: this.status, text: this.responseText } = answer(this.address, body));
      }
    },
  );
  vi.stubGlobal('fetch', async (address: string, { body }: { body: string }) => {
    const { status, text } = answer(address, body);
    return new Response(text, { status });
  });
});

const rows = (...ids: readonly number[]) => ids.map((id) => ({ id, name: `Place ${id}` }));
const dependent = (id: number, typeOfView: string, lstAuthority: DependentMaster['lstAuthority']) => ({
  id,
  MasterName: `Master ${id}`,
  sequence: id,
  typeOfView,
  lstAuthority,
});
const find = <T extends HTMLElement>(selector: string) => document.querySelector(selector) as T;
const options = (id: number) =>
  [...find<HTMLSelectElement>(`#select_${id}`).options].map(({ value }) => value);
const masters = () =>
  [...document.querySelectorAll('.Sequenceloop')].map(
    ({ className }) => /dvMaster_(\d+)/.exec(className)?.[1],
  );
/**
 * Selecting by script fires no event, so the change is sent by hand; it must bubble, because the
 * picker listens on the document.
 */
const choose = (master: number, ...ids: readonly number[]) => {
  const list = find<HTMLSelectElement>(`#select_${master}`);
  for (const option of list.options) option.selected = ids.includes(Number(option.value));
  list.dispatchEvent(new Event('change', { bubbles: true }));
};
const click = (id: number) => find(`.masterTree input[value="${id}"]`).click();

it.each([
  [4, '3 4 5 7'],
  [1, '1 3 5 7'],
  [9, '3 5 7 9'],
])('places a block of sequence %i by its number', (sequence, order) => {
  // These blocks come out of order and stand as 3 5 7. A 4 then goes after 3, the last lower one;
  // a 1 has no lower one and goes before 3; a 9 goes after 7.
  for (const other of [5, 3, 7]) picker.createListForAuthority(other, 'Other', other, rows(1));
  picker.createTreeForAuthority(sequence, 'New', sequence, rows(1));
  expect(masters().join(' ')).toBe(order);
});

it('hands the choice to the page as the texts that the portal reads', () => {
  picker.createListForAuthority(3, 'City', 1, rows(10, 11, 12, 13));
  picker.createListForAuthority(4, 'Department', 2, rows(20, 21));
  picker.createTreeForAuthority(12, 'Region', 3, rows(5, 6, 7));
  expect(picker.getCheckedNodesofTree()).toBe(',,');
  expect(picker.getAllMasterandDataIdCommaSeprated()).toBe('');
  find('.dvMaster_3').insertAdjacentHTML(
    'beforeend',
    '<input type="checkbox" class="NA" value="99" checked><input type="checkbox" class="InReport" checked>',
  );
  // Three of the four options are chosen, and 4 - 3 = 1 makes the third flag of master 3 true; the
  // other list, with 2 - 0 = 2, gets false.
  choose(3, 10, 11, 12);
  expect(picker.getAllMasterandDataIdCommaSeprated()).toBe('10,11,12,');
  click(5);
  click(7);

  expect(picker.getSelectedNodesOfList()).toBe('3~true~false~true~99|10|11|12|,4~false~false~false~,');
  expect(picker.getCheckedNodesofTree()).toBe('12~false~false~false~,5|7|,');
  expect(picker.getAllMasterandDataId()).toBe('3~99|10|11|12|,4~,,');
  expect(picker.getAllMasterandDataIdCommaSeprated()).toBe('10,11,12,5,7');
  expect(picker.getAllMasterandDataNameCommaSeprated()).toBe('Place 10,Place 11,Place 12,,Place 5,Place 7');
  expect(picker.getSingleMasterandDataIdCommaSeprated('Region')).toBe(',5,7');
  expect(picker.getSingleMasterandDataNameCommaSeprated('City')).toBe('Place 10,Place 11,Place 12,');
  expect(picker.getCheckedNodesofTreeForSingleMaster('treeDemo_12')).toBe(',5,7');
});

it('narrows what depends on a choice, down the chain and never in a circle', () => {
  for (const id of [1, 2, 3]) picker.createListForAuthority(id, 'List', id, rows(id * 10, id * 10 + 1));
  picker.createTreeForAuthority(4, 'Tree', 4, rows(40, 41));
  const chosen = [{ id: 20, name: 'Kept', checked: true }];
  portal['1~10,11'] = [dependent(2, 'ListView', chosen), dependent(4, 'TreeView', rows(41))];
  // This reply names master 1 again, which must stay as it is, and gives master 3 no data, which
  // takes its block away.
  portal['2~20'] = [dependent(3, 'ListView', []), dependent(1, 'ListView', chosen)];
  find('#selectAll_1').click();
  expect(asked).toEqual(['ForUserSide 1~10,11', 'ForUserSide 2~20']);
  expect(masters()).toEqual(['1', '2', '4']);
  expect(options(2)).toEqual(['20']);
  expect(find('#treeDemo_4').children).toHaveLength(2);

  // Only with this box ticked is the tree of master 4 replaced; the new id ends in 10, the first
  // chosen value.
  document.body.insertAdjacentHTML('beforeend', '<input type="checkbox" id="Master_4" checked>');
  choose(1, 10, 11);
  expect(find('#treeDemo_4_10').children).toHaveLength(1);

  portal['1~10'] = 'fails';
  choose(1, 10);
  expect(masters()).toEqual(['1', '2', '4']);
});

it('shows everything again once a tree holds no choice, unless one was made meanwhile', async () => {
  document.body.insertAdjacentHTML('beforeend', '<input type="checkbox" id="Master_1" checked>');
  picker.createTreeForAuthority(1, 'Region', 1, [...rows(5), { id: 7, name: 'Below', parentId: 5 }]);
  picker.createListForAuthority(2, 'City', 2, rows(20, 21));
  portal['1~,7'] = [dependent(2, 'ListView', rows(21))];
  // The key is the text of all lists, `2~,,` here, then a comma and the item just cleared, `1~7`.
  portal['2~,,,1~7'] = [dependent(2, 'ListView', rows(20, 21))];
  click(7);
  expect(options(2)).toEqual(['21']);
  click(7);
  click(7);
  // Lets the late reply to the second click arrive; by then 7 is ticked again, so that reply must
  // be dropped.
  await new Promise((done) => setTimeout(done));
  expect(options(2)).toEqual(['21']);
  click(7);
  await vi.waitFor(() => expect(options(2)).toEqual(['20', '21']));
});

it('shows stored data for reading only, and takes names for text', () => {
  const name = '<img src=x onerror=alert(1)>';
  const Masters = [
    { id: 1, name, checked: true, isPrimary: true, sequence: 1 },
    { id: 2, name: 'NA' },
  ];
  const request = { MasterNames: 'City', Ref_Domain_ID: 9, User_Code: 'nadia', ids: '1' };
  portal[JSON.stringify(request)] = [
    { MasterID: 1, MasterName: name, typeOfView: 'ListView', Masters },
    { MasterID: 2, MasterName: name, typeOfView: 'TreeView', Masters },
    { MasterID: 3, MasterName: name, typeOfView: 'Calendar', Masters },
  ];
  picker.callMasterDataOnEditExecutive('', 'City', 9, 'nadia', '1', 'Bind', 1);
  expect(asked[0]).toContain('/service/BindMasters.asmx/Bind ');
  expect(masters()).toEqual(['1', '2']);
  expect(document.querySelector('img')).toBeNull();
  expect(document.querySelectorAll('.Primary')).toHaveLength(2);
  expect(find<HTMLOptionElement>('#select_1 [value="2"]').hidden).toBe(true);
  expect(picker.getAllMasterandDataIdCommaSeprated()).toBe('1,1');
  // The list is locked by its field set, so its own `disabled` property stays false; `:disabled`
  // sees both kinds of lock.
  for (const box of document.querySelectorAll('input, select')) expect(box.matches(':disabled')).toBe(true);
});
