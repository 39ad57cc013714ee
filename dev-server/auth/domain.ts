import { forLearner, Refusal, signed, withKey, type Calls } from '../calls.ts';
import { tenantOfHost, type Tenant } from '../world.ts';

const groups = {
  txt: 'TextBoxOptions',
  br: 'BrowseOptions',
  chk: 'CheckBoxOptions',
  ddl: 'DropDownOptions',
  lst: 'ListBoxOptions',
  rbt: 'RadioButtonOptions',
  tf: 'TextFieldOptions',
};

/** Settings that follow from what an organisation is, unless it says otherwise. */
const derived = (tenant: Tenant): Tenant['settings'] => ({
  txtProjectTitle: tenant.name,
  txtCopyright: tenant.name,
  brProjectLogo: `/organisations/${tenant.id}/logo.svg`,
  brTopLeftLogo: `/organisations/${tenant.id}/logo.svg`,
  brProjectIcon: `/organisations/${tenant.id}/icon.svg`,
  ...tenant.settings,
});

const addressOfFile = (host: string, path: string) => `http://${host}${path}`;

export const domainCalls: Calls = {
  'GET v1/DomainSettings/SwitchOptions': signed(({ tenant, host }) => {
    const rows = Object.entries(derived(tenant)).flatMap(([key, value]) =>
      [value].flat().map((option) => ({
        SwitchKey: key,
        SwitchName: key.replace(/^[a-z]+/, '').replace(/(?<=[a-z])(?=[A-Z])/g, ' '),
        SwitchValue: option.replace('{host}', host),
      })),
    );
    const group = (prefix: string) =>
      rows.filter(({ SwitchKey }) => SwitchKey.match(/^[a-z]+/)?.[0] === prefix);
    const options = Object.entries(groups).map(([prefix, name]) => {
      const members = group(prefix);
      return [name, members.length ? JSON.stringify(members) : ''];
    });
    return [{ ...Object.fromEntries(options), LastUpdatedDateTime: tenant.changed }];
  }),

  /** Two calls share this place: a host name in Base64 asks for its organisation, a setting's name for its value. */
  'GET v1/DomainSettings/:name': signed(({ world, tenant, query }) => {
    const name = query.text('name');
    if (query.has('DomainID')) return [{ SwitchOptions: derived(tenant)[name] ?? '' }];
    const host = Buffer.from(name, 'base64').toString();
    const found = tenantOfHost(world, host);
    if (!found) throw new Refusal(404, `No organisation has the address "${host}".`);
    return found.id;
  }),

  'GET v1/DomainSettings/GetLanguageDetails': signed(({ tenant }) =>
    tenant.languages.map(({ name, code }, index) => ({
      Ref_Language_ID: index + 1,
      Language_Name: name,
      Language_Code: code,
    })),
  ),
  'GET v1/DomainSettings/Certificate': withKey(() => '3AF19C0B77D2E4815C66A0FE12B39D4478E5C1A2'),
  'GET v1/DomainSettings/ValidateClientAccess': signed(({ tenant }) =>
    tenant.admitsClients === false ? 0 : 1,
  ),
  'GET v1/DomainSettings/Module': forLearner(({ tenant }) => [
    platformHome,
    ...modules.filter(({ setting }) => [tenant.settings['chkModules']].flat().includes(setting)),
  ]),
  'GET Admin/DomainSettings/MenuStructure': forLearner(() => []),
  'GET v1/DomainSettings/GetAllDomain': signed(({ world }) =>
    world.tenants.map(({ id, parent = 0, hosts }) => ({
      Ref_Domain_ID: id,
      Parent_ID: parent,
      DomainName: hosts[0],
    })),
  ),
  /** The organisations that share one phone app: here everybody who registers people. */
  'GET v1/DomainSettings/DomainStatus': signed(({ world, host }) =>
    world.tenants
      .filter(({ settings }) => String(settings['rbtSignUp']).toLowerCase() === 'yes')
      .map(({ id, hosts }) => ({
        Ref_Domain_ID: id,
        DomainName: hosts[0],
        DomainLogoUrl: addressOfFile(host, `/organisations/${id}/logo.svg`),
      })),
  ),
  'GET v1/DomainSettings/DomainName': withKey(({ world, query, host }) => {
    const wanted = query.text('DomainName').trim().toLowerCase();
    return world.tenants
      .filter(({ name, hosts }) => [name.toLowerCase(), ...hosts, hosts[0]?.split('.')[0]].includes(wanted))
      .map(({ id, hosts }) => ({
        DomainUrl: hosts[0],
        BrandingUrl: addressOfFile(host, `/assets/${id}.zip`),
      }));
  }),

  'GET v1/Appmanagement/version/validate': signed(({ tenant }) => ({
    isOldVersion: false,
    promptToUser: false,
    mandatoryUpdate: false,
    releaseNote: '',
    DomainChangeDate: tenant.changed,
  })),
  'GET v1/User/CheckDeviceValidity': forLearner(({ world, tenant, learner, query }) => {
    const device = query.text('deviceID');
    return {
      IsUserActive: learner.state === 'deactivated' ? 0 : 1,
      IsUserLock: learner.state === 'locked' ? 1 : 0,
      // Other organisations don't ask.
      IsDeviceActive: tenant.oneDevice
        ? Number((world.notes.get(`device/${learner.id}`) ?? device) === device)
        : undefined,
      PasswordChangeDate: learner.passwordChanged,
      DomainChangeDate: tenant.changed,
    };
  }),
  'GET v1/B2CUser/thirdParty': signed(() => []),
  'GET Admin/AuthorityManagement/UserFieldLevelRights': signed(() => []),

  'GET v1/User_Competency/WalkthroughStatus': forLearner(({ world, learner }) => [
    ...((world.notes.get(`walkthrough/${learner.id}`) as unknown[] | undefined) ?? []),
  ]),
  'POST v1/User_Competency/SaveWalkthroughStatus': forLearner(({ world, learner, body }) => {
    const key = `walkthrough/${learner.id}`;
    const { Stage, Platform, Status } = body.all;
    const row = { Walkthrough_Caption: Stage, Platform, IsWalkthroughDone: Status ? 1 : 0 };
    const others = ((world.notes.get(key) as (typeof row)[] | undefined) ?? []).filter(
      (one) => one.Walkthrough_Caption !== Stage || one.Platform !== Platform,
    );
    world.notes.set(key, [...others, row]);
  }),
};

/** The platform has a home page, and the client none: there it leads to the first module. */
const platformHome = {
  Name: 'HOME',
  path: '/index',
  iconClass: 'breadCrumb_home',
  Parent_ID: '0',
  Ref_MenuStructure_ID: 300,
};

/** Only what the client has, and the organisation too. The first one is where learners land. */
const modules = [
  {
    setting: 'E-Learning',
    Name: 'VORODE',
    path: '/vorode',
    iconClass: 'breadCrumb_vorode',
    Parent_ID: '0',
    Ref_MenuStructure_ID: 301,
  },
  {
    setting: 'Learning Path',
    Name: 'LEARNINGPATH',
    path: '/learningpath',
    iconClass: 'breadCrumb_learningpath',
    Parent_ID: '0',
    Ref_MenuStructure_ID: 303,
  },
  {
    setting: 'Assessment',
    Name: 'ASSESS',
    path: '/assess',
    iconClass: 'breadCrumb_assess',
    Parent_ID: '0',
    Ref_MenuStructure_ID: 302,
  },
  {
    setting: 'Knowledge Management',
    Name: 'LIBRARY',
    path: '/library',
    iconClass: 'breadCrumb_library',
    Parent_ID: '0',
    Ref_MenuStructure_ID: 304,
  },
];
