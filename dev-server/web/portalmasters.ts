import type { FastifyInstance } from 'fastify';
import { readable } from '../control.ts';
import { portalMasters, portalMastersAddress, type Datum, type PortalMaster } from '../seed/portalmasters.ts';
import { tenantOfHost, type World } from '../world.ts';
import { page } from './pages.ts';
import type { SendPage } from './replies.ts';

/** The portal's services behind the picker of master data, and a page to try it. */
export function addPortalMasters(app: FastifyInstance, world: World, sendPage: SendPage): void {
  app.get(portalMastersAddress, ({ host }, reply) =>
    sendPage(reply, page('Who is it for?', form, tenantOfHost(world, host))),
  );

  app.post('/service/BindMasters.asmx/:method', async ({ body }) => {
    const { MasterNames, ids } = readable(body) as Record<string, unknown>;
    const names = String(MasterNames).split(',');
    const chosen = String(ids).split(',').map(Number);
    const asked = portalMasters.filter(({ name }) => names.includes(name));
    return {
      d: asked.map((master) => ({
        MasterID: master.id,
        MasterName: master.name,
        typeOfView: master.view,
        Masters: rows(master, master.data, chosen),
      })),
    };
  });

  const services = '/Admin/AuthorityManagementDetails.aspx/getChildMasterandThierData';
  /** "11~,101,102": the master that changed, and what is chosen in it. */
  app.post(`${services}ForUserSide`, async ({ body }) => {
    const [master, ids = ''] = searchIn(body).split('~');
    const chosen = ids.split(',').filter(Boolean).map(Number);
    return { d: below(Number(master), ({ of = 0 }) => chosen.some((id) => isWithin(of, id))) };
  });
  /** "12~201|,,,11~101": what the lists hold, then the master in which nothing is chosen any more. */
  app.post(services, async ({ body }) => {
    const [master] = searchIn(body).split(',').at(-1)?.split('~') ?? [];
    return { d: below(Number(master), () => true) };
  });
}

/** The picker's pages send this text, which is no JSON. */
const searchIn = (body: unknown) => /'searchString':'(.*)' }$/.exec(String(body))?.[1] ?? '';

const below = (above: number, isWanted: (datum: Datum) => boolean) =>
  portalMasters
    .filter((master) => master.above === above)
    .map((master) => ({
      id: master.id,
      MasterName: master.name,
      sequence: sequenceOf(master),
      typeOfView: master.view,
      lstAuthority: rows(master, master.data.filter(isWanted)),
    }));

const sequenceOf = (master: PortalMaster) => portalMasters.indexOf(master) + 1;
const rows = (master: PortalMaster, data: readonly Datum[], chosen: readonly number[] = []) =>
  data.map(({ id, name, parentId }) => ({
    id,
    name,
    parentId,
    checked: chosen.includes(id),
    isPrimary: !master.above,
    sequence: sequenceOf(master),
  }));

/** A country holds the cities of its states. */
function isWithin(id: number, place: number): boolean {
  if (id === place) return true;
  const parent = portalMasters.flatMap(({ data }) => data).find((datum) => datum.id === id)?.parentId;
  return !!parent && isWithin(parent, place);
}

const names = portalMasters.map(({ name }) => name).join();
const form = `<p>Cities follow the region, teams follow the department. With Ctrl or Shift a list takes several.</p>
<style>
main { width: min(880px, 100vw - 32px); padding: clamp(16px, 4vw, 32px); }
.Main { display: grid; grid-template-columns: repeat(auto-fit, minmax(min(280px, 100%), 1fr)); gap: 24px; margin: 24px 0; }
.Main .Master { min-width: 0; padding: 0; border: 0 !important; }
.Main fieldset { margin: 0; }
.Main fieldset label { padding: 0; border: 0; }
.lblMasterName { font-weight: 600; }
.Main label:has(input) { display: flex; gap: 12px; align-items: center; min-height: 44px; cursor: pointer; }
.lstSelect, .masterTreeBackground { box-sizing: border-box; width: 100%; height: 240px; overflow: auto; padding: 8px; border: 1px solid #7d8f98; border-radius: 10px; }
.lstSelect option { padding: 10px 8px; border-radius: 6px; }
.masterTree, .masterTree ul { margin: 0; padding: 0; list-style: none; }
.masterTree ul { padding-inline-start: 32px; }
nav { display: flex; flex-wrap: wrap; gap: 8px 24px; }
nav a { padding: 10px 0; }
nav a[aria-current] { color: inherit; font-weight: 600; text-decoration: none; }
</style>
<nav><a href="?">New</a> <a href="?show=edit">Edit</a> <a href="?show=read">Read only</a></nav>
<div class="Main"></div>
${portalMasters.map(({ id }) => `<input type="checkbox" id="Master_${id}" checked hidden>`).join('')}
<p role="status"></p>
<script src="/assets/vendors/custom/badgemanagement/js/CommonBindMaster.js"></script>
<script>
const show = new URLSearchParams(location.search).get('show') ?? '';
for (const link of document.querySelectorAll('nav a'))
  if (link.search.slice(1) === (show && 'show=' + show)) link.setAttribute('aria-current', 'page');
const chosen = show ? '103,105,206,301,402' : '';
const request = ['', '${names}', '', '', chosen, 'BindMasterDataWithCheck'];
if (show === 'edit') callMasterDataOnEdit(...request);
else if (show === 'read') callMasterDataOnEditExecutive(...request, 1);
else
  fetch('/service/BindMasters.asmx/BindMasterData', {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ MasterNames: '${names}', ids: '' }),
  }).then((reply) => reply.json()).then(({ d }) => callMasterData(d));
const tell = () => {
  const names = getAllMasterandDataNameCommaSeprated().split(',').filter(Boolean);
  document.querySelector('[role=status]').textContent = names.length ? 'Chosen: ' + names.join(', ') : 'Nothing chosen yet.';
};
document.addEventListener('change', () => setTimeout(tell));
tell();
</script>`;
