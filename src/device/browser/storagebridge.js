// Added by the development server to the pages of the phone's course window: the app around the window
// reads and writes this page's storage through it, as an in-app browser lets it do on a phone.
addEventListener('message', ({ data, source }) => {
  if (source !== parent || !data || data.bridge !== 'ask') return;
  if (data.value !== undefined) localStorage.setItem(data.key, data.value);
  parent.postMessage({ bridge: 'answer', id: data.id, value: localStorage.getItem(data.key) }, '*');
});
if (parent !== window) parent.postMessage({ bridge: 'page', url: location.href }, '*');
// Without a connection no other page comes that could answer later. Registered last, since the page itself writes its
// last values while it goes.
addEventListener('load', () =>
  addEventListener('pagehide', () =>
    parent.postMessage({ bridge: 'gone', values: { ...localStorage } }, '*'),
  ),
);
