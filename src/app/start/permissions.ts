import { environment } from '../../environments/environment';
import type { ModalService } from '../appservices/modal';
import { kept } from '../appsessionobjects/kept';

const PERMISSIONS = `This app requires following permissions:
Access Network State - View Network Connectivity.
Internet - View and Receive data from internet.
Read and Write external storage - to view the gallary.
Vibrate - To control vibration.
Wake Lock - To keep the screen active.`;

/** One customer's app explains, once, what it will ask the phone for. */
export function explainPermissions(modal: ModalService): void {
  if (environment.clientName !== 'BXN' || kept.get('permissions')) return;
  setTimeout(() => {
    modal.success(PERMISSIONS);
    kept.set('permissions', 'agree');
  }, 2000);
}
