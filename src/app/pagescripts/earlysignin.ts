import { environment } from '../../environments/environment';
import { enAppSession } from '../appsessionobjects/enappsession';
import { kept } from '../appsessionobjects/kept';
import doorStyles from '../auth/component/door/door.css';
import drawDoor from '../auth/component/door/door.html';
import { doorSettings } from '../auth/component/door/settings';
import { isKnownByFields, signInSettings } from '../auth/component/signin/settings';
import drawForm from '../auth/component/signin/signinform.html';
import type { DomainSwitchOptions } from '../model/domain';
import { businessModel, settingGroups, settingIn } from '../model/settinggroups';
import { rowsOf } from '../model/rowsof';
import type { SettingKey } from '../model/settingkey';
import { EARLY_PAGE } from './earlypage';
import { themeOf } from './headstart';

/**
 * Draws the sign-in screen by the application's own templates, so that nobody waits for the application, which goes on
 * from there (`handOver`). Only for visitors who have nothing stored yet: whatever page they want, they sign in first.
 * Resolves when the screen is painted, or when there is none.
 */
export async function showSignIn(id: string, settings: unknown, texts: unknown): Promise<void> {
  if (!/^\/(login|b2b\/.*)?$/.test(location.pathname) || location.hash) return;
  // Only the application can read whose name is remembered.
  if (kept.has(enAppSession.remember)) return;
  const [options, table] = await Promise.all([settings, texts, coloured(id)]);
  const [first] = rowsOf<DomainSwitchOptions>(options);
  // The application may have begun meanwhile: it takes over only what was there before.
  const hasBegun = document.querySelector('app-root')?.hasChildNodes();
  if (!first || !table || hasBegun) return;
  drawSignIn(first, table as Record<string, string>);
  await new Promise((painted) => requestAnimationFrame(() => setTimeout(painted)));
}

/** Resolves when the tenant's colours are there. The application adds the whole theme later. */
const coloured = (id: string): Promise<unknown> =>
  new Promise((done) => {
    const address = { rel: 'stylesheet', href: `${themeOf(id)}style.css` };
    document.head.append(
      Object.assign(document.createElement('link'), address, { onload: done, onerror: done }),
    );
  });

/** Tenants whose visitors see something else first leave the first screen to the application. */
function drawSignIn(options: DomainSwitchOptions, texts: Readonly<Record<string, string>>): void {
  const groups = settingGroups(options);
  const session = { domainSetting: (key: SettingKey) => settingIn(groups, key) };
  const tenant = signInSettings(session);
  const value = (key: SettingKey) => session.domainSetting(key)[0].SwitchValue.toLowerCase();
  const language = kept.get('lngCode');
  const isFirst =
    // Other texts are not at hand.
    (language || /^(english.*)?$/.test(value('ddlSelectDefaultLanguage'))) &&
    businessModel(value('rbtBusinessModel')) === 'b2b' &&
    value('rbtMaintenanceMode') !== 'true' &&
    value('rbtAllowUserAccessOverInternet') !== 'no' &&
    value('rbtAppRedirectVersion') !== 'v8' &&
    !environment.samlHosts.some((host) => location.href.includes(`//${host}`)) &&
    !tenant.asksLanguageFirst;
  if (!isFirst) return;

  const text = (key = '') => {
    // The application fills the gaps of an unfinished language.
    if (!texts[key] && /^[A-Z_]+$/.test(key)) throw new Error(`There is no text for ${key} yet`);
    return texts[key] ?? key;
  };
  const { userTypeADFS } = tenant;
  const isOfFields = isKnownByFields(tenant, userTypeADFS);
  const form = drawForm(signals({ settings: tenant, userTypeADFS, isOfFields }), text);
  const door = drawDoor({ ...signals(doorSettings(session)), year: new Date().getFullYear() }, text, form);
  const dir = language === 'ar' ? 'rtl' : 'ltr';
  const page = Object.assign(document.createElement('div'), { id: EARLY_PAGE, dir });
  page.innerHTML = `<style>${doorStyles}</style>${door}`;
  // What is pressed now happens as soon as the application can do it.
  page.addEventListener('click', (event) => {
    const pressed = (event.target as Element).closest('form button, form a');
    if (!pressed) return;
    event.preventDefault();
    for (const other of page.querySelectorAll('[data-pressed]')) other.removeAttribute('data-pressed');
    pressed.setAttribute('data-pressed', '');
  });
  document.body.append(page);
}

const signals = (values: object) =>
  Object.fromEntries(Object.entries(values).map(([name, value]) => [name, () => value]));
