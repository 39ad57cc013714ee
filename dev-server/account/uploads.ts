import { randomUUID } from 'node:crypto';
import { extname } from 'node:path';
import type { MultipartFile } from '@fastify/multipart';
import type { FastifyInstance } from 'fastify';
import { forLearner, Refusal, type Calls, type LearnerCall } from '../calls.ts';
import { missing, typeOf } from '../web/replies.ts';
import type { World } from '../world.ts';

const mostBytes = 3_000_000;

/** A file that came with a form. In the request log stand only its name and size. */
class Upload {
  readonly name: string;
  readonly content: Buffer;

  constructor(name: string, content: Buffer) {
    this.name = name;
    this.content = content;
  }

  toJSON() {
    return { name: this.name, size: this.content.length };
  }
}

/** Keeps the name, which the plain content of a form's file lacks. */
export async function readUpload(part: MultipartFile): Promise<void> {
  part.value = new Upload(part.filename, await part.toBuffer());
}

/** What people attach to their questions and put on their profiles. */
export const uploadCalls: Calls = {
  'POST Admin/V2/SaveFile/File': forLearner((call) => {
    const { body, query } = call;
    const file = body.all['uploadFile'] ?? body.all['canvasImage'];
    if (!(file instanceof Upload))
      throw new Refusal(400, 'The form has no file "uploadFile" or "canvasImage".');
    if (!file.content.length) return { Key: 0, Value: 'This file is empty. Choose another one.' };
    if (file.content.length > mostBytes) return { Key: 0, Value: 'This file is larger than 3 MB.' };
    if (!/\.(jpe?g|png|gif|docx?|pdf|txt|xlsx?|ppt|wma|mp3|swf|mov)$/i.test(file.name))
      return { Key: 0, Value: 'This kind of file cannot be read here.' };
    const ofUser = query.text('ModuleName') === 'User';
    if (query.number(ofUser ? 'ModuleID' : 'Ref_User_Id') !== call.learner.id)
      throw new Refusal(403, 'The file belongs to somebody else.');
    const name = `${randomUUID()}${extname(file.name).toLowerCase()}`;
    call.world.notes.set(`upload/${name}`, file.content);
    if (!ofUser) return { Key: 1, Value: hidden(call, `/attachments/${name}`) };
    call.learner.photo = `\\Images\\${name}`;
    return { Key: 1, Value: hidden(call, `\\Images\\${name}`) };
  }),
};

/** Some organisations want the addresses of their files veiled. */
const hidden = ({ tenant }: LearnerCall, address: string) =>
  tenant.settings['rbtEncryptedurlinresponse'] === 'Yes'
    ? [1, 2, 3].reduce((text) => Buffer.from(text).toString('base64'), address)
    : address;

export function addUploads(app: FastifyInstance, world: World): void {
  // Clients put a slash of their own before the platform's "\Images\…".
  for (const folder of ['/attachments', '/Images', '//Images'])
    app.get<{ Params: { name: string } }>(`${folder}/:name`, ({ params: { name } }, reply) => {
      const content = world.notes.get(`upload/${name}`);
      return content ? reply.type(typeOf(name)).send(content) : missing(reply);
    });
}
