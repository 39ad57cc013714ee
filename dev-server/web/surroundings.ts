import type { FastifyInstance } from 'fastify';
import { tenantOfHost, type World } from '../world.ts';
import { documentViewer, harbourGuide, maintenancePage, makerPage, phoneFrame, portalPage } from './pages.ts';
import { phoneFrameAddress, type SendPage } from './replies.ts';
import { videoPage, videoPlayerPage } from './videosites.ts';

const portalAddresses = [
  '/autologin.aspx',
  '/Login.aspx',
  '/thirdpartylogin.aspx',
  '/Admin/admin_home.aspx',
  '/admin/admin_home.aspx',
  '/admin/index',
];

/** What lies around the product: the organisation's web portal, film hosts, a document viewer, outside services. */
export function addSurroundings(app: FastifyInstance, world: World, sendPage: SendPage): void {
  app.get<{ Params: { name: string } }>('/video-host/video/:name', ({ params }, reply) =>
    sendPage(reply, videoPlayerPage(params.name)),
  );
  app.get<{ Params: { name: string } }>('/video-site/embed/:name', ({ params }, reply) =>
    sendPage(reply, videoPage(params.name)),
  );
  app.get<{ Querystring: { url?: string } }>('/document-viewer/viewer', ({ query }, reply) =>
    sendPage(reply, documentViewer(String(query.url ?? ''))),
  );
  /** Nothing but the bridge to the storage of this address. */
  app.get('/storage', (_request, reply) => sendPage(reply, '<!doctype html><head></head>'));
  app.get(phoneFrameAddress, (_request, reply) => sendPage(reply, phoneFrame));
  app.get('/harbour-guide', (_request, reply) => sendPage(reply, harbourGuide));

  app.get('/maintenance', ({ host }, reply) => sendPage(reply, maintenancePage(tenantOfHost(world, host))));
  app.get('/logout.aspx', (_request, reply) => reply.redirect('/logout'));
  for (const address of portalAddresses)
    app.get(address, ({ host }, reply) => sendPage(reply, portalPage(tenantOfHost(world, host))));

  /** They take everything, and the request log keeps it. */
  app.get('/outside/ip', async () => ({ ip: '203.0.113.7' }));
  app.get('/outside/maker', (_request, reply) => sendPage(reply, makerPage));
  app.all('/outside/*', async () => true);
}
