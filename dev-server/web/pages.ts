import type { ExampleRow } from '../examples.ts';
import type { Mail, Tenant } from '../world.ts';

export const escapeHtml = (text: string) => text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`);

/** Small pages that stand in for what surrounds the product: portal, mailbox, document viewer. */
export function page(title: string, content: string, tenant?: Tenant): string {
  return `<!doctype html>
<html lang="en">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${escapeHtml(title)}</title>
<style>
:root { --brand: ${tenant?.theme.brand ?? '#0f566b'}; }
body { margin: 0; min-height: 100vh; display: grid; place-content: center; background: #f3f6f6; color: #14242c; font: 16px/1.5 -apple-system, "Segoe UI", Roboto, Arial, sans-serif; }
main { box-sizing: border-box; margin: 16px; width: min(640px, 100vw - 32px); padding: 32px; background: #fff; border: 1px solid #dbe2e4; border-radius: 16px; }
h1 { margin: 0 0 8px; font-size: 24px; }
a { color: var(--brand); }
article { padding: 16px 0; border-top: 1px solid #dbe2e4; white-space: pre-line; overflow-wrap: anywhere; }
article h2 { margin: 0; font-size: 16px; }
small { color: #485a64; }
fieldset { margin: 0 0 16px; padding: 0; border: 0; }
fieldset label { display: flex; gap: 12px; align-items: center; padding: 8px 0; border-top: 1px solid #dbe2e4; }
input { flex: none; width: 20px; height: 20px; margin: 0; accent-color: var(--brand); }
select, button { min-height: 44px; padding: 0 16px; border: 1px solid #7d8f98; border-radius: 10px; background: #fff; font: inherit; }
button:first-child { border-color: var(--brand); background: var(--brand); color: #fff; }
</style>
</head>
<body><main><h1>${escapeHtml(title)}</h1>
${content}
</main></body>
</html>`;
}

/** Who and what there is to try. `open` leads to an organisation's own address. */
export function examplesPage(rows: readonly ExampleRow[]): string {
  const items = rows.map(({ tenant, userCode, password, about, open }) => {
    const signIn = userCode ? `<small>${escapeHtml(`${userCode} / ${password}`)}</small>` : '';
    return `<article><h2><a href="${escapeHtml(open)}">${escapeHtml(about)}</a></h2>${escapeHtml(tenant)} ${signIn}</article>`;
  });
  return page('Learners and ways in', items.join(''));
}

const withLinks = (html: string) =>
  html.replace(/(http:\/\/[^/\s]+)?\/(setnewpassword|confirmation)\/\S+/g, '<a href="$&">$&</a>');

export function mailbox(mails: readonly Mail[]): string {
  const items = mails.map(
    ({ at, to, subject, text }) =>
      `<article><h2>${escapeHtml(subject)}</h2><small>To ${escapeHtml(to)}, ${escapeHtml(new Date(at).toLocaleString('en-GB'))}</small>\n${withLinks(escapeHtml(text))}</article>`,
  );
  const content = items.join('') || '<p>No mail yet. One-time passwords arrive here.</p>';
  return page('Mailbox', `${content}<script>setTimeout(() => location.reload(), 5000)</script>`);
}

/** Draws the phone preview as wide as a phone. The address behind "#" is the one that it shows, also after a reload. */
export const phoneFrame = `<!doctype html>
<html lang="en">
<head>
<meta charset="utf-8">
<title>Phone preview</title>
<style>
body { margin: 0; height: 100vh; display: grid; place-content: center; background: #485a64; }
iframe { width: 390px; height: min(844px, 100vh - 32px); border: 0; border-radius: 24px; background: #fff; }
</style>
</head>
<body><iframe title="Phone" allow="autoplay; fullscreen"></iframe>
<script>
const phone = document.querySelector('iframe');
phone.src = location.origin + (location.hash.slice(1) || '/');
setInterval(() => {
  const { pathname, search } = phone.contentWindow.location;
  if (pathname.startsWith('/')) history.replaceState(null, '', '#' + pathname + search);
}, 500);
</script>
</body>
</html>`;

export const maintenancePage = (tenant: Tenant | undefined) =>
  page(
    'Back in a moment',
    `<p>${escapeHtml(tenant?.name ?? 'This site')} is being looked after. Your progress is safe. Please come back in an hour.</p>`,
    tenant,
  );

export const portalPage = (tenant: Tenant | undefined) =>
  page(
    `${tenant?.name ?? 'Learning'}: web portal`,
    '<p>Here the organisation’s own web portal would open. The development server has none.</p><p><a href="/">Back to your courses</a></p>',
    tenant,
  );

export const notBuiltPage = page(
  'The client is not built yet',
  '<p>With “npm start” it comes in a moment. For a single build there is “npm run build”.</p>',
);

export const makerPage = page('Ambrel Info', '<p>Here the web site of the platform’s maker would open.</p>');

export const harbourGuide = page(
  'Harbour guide for visitors',
  `<p>Welcome. Three things every visitor asks:</p>
<article><h2>Where does the ferry leave?</h2>From berth 2, behind the yellow crane. Every hour until 22:10.</article>
<article><h2>May I walk on the quay?</h2>Yes, up to the blue line. Behind it, loads are in the air.</article>
<article><h2>Where is it warm?</h2>In the old customs house: soup, tea and a view of both lighthouses.</article>`,
);

/** Stands in for an online viewer of office documents. */
export function documentViewer(address: string): string {
  const isWeb = /^https?:\/\//.test(address);
  const name = decodeURIComponent(address.split(/[?#]/)[0]?.split('/').pop() ?? '');
  return page(
    name || 'Document',
    isWeb
      ? `<p>An online viewer would show the document here.</p><p><a href="${escapeHtml(address)}" download>Open ${escapeHtml(name)} on your device</a></p>`
      : '<p>There is no document to show.</p>',
  );
}

/** A payment can succeed, fail or be given up; it can also take its time. */
export function paymentPage(
  tenant: Tenant | undefined,
  amount: string,
  ends: readonly { readonly status: string; readonly address: string }[],
): string {
  const names: Readonly<Record<string, string>> = {
    Success: 'Pay now',
    Failure: 'Pay with a card that is refused',
    Aborted: 'Cancel',
  };
  const links = ends.map(
    ({ status, address }) =>
      `<article><a href="${escapeHtml(address)}">${escapeHtml(names[status] ?? status)}</a></article>`,
  );
  const late = `<article><a href="javascript:setTimeout(() => location.assign('${escapeHtml(ends[0]?.address ?? '')}'), 8000) && undefined">Pay, with an answer after eight seconds</a></article>`;
  return page(`Pay ${amount}`, `<p>No money changes hands here.</p>${links.join('')}${late}`, tenant);
}
