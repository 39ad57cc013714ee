import { exportJWK, generateKeyPair, type JWTPayload, jwtVerify, SignJWT } from 'jose';

/** Who signs: the organisation's identity service, its staff portal, or somebody whom nobody knows. */
export type Signer = 'identity service' | 'portal' | 'stranger';

const pairs = new Map<Signer, ReturnType<typeof newPair>>();
const newPair = () => generateKeyPair('RS256');

function pairOf(signer: Signer) {
  const pair = pairs.get(signer) ?? newPair();
  pairs.set(signer, pair);
  return pair;
}

/** A token that is good for the given minutes; none that is over already. */
export async function signToken(claims: JWTPayload, signer: Signer, minutes = 5): Promise<string> {
  const { privateKey } = await pairOf(signer);
  return new SignJWT(claims)
    .setProtectedHeader({ alg: 'RS256', kid: 'current' })
    .setIssuedAt()
    .setExpirationTime(Math.floor(Date.now() / 1000) + 60 * minutes)
    .sign(privateKey);
}

/** Rejects with what is wrong with the token. */
export async function readToken(token: string, signer: Signer, audience: string): Promise<JWTPayload> {
  const { publicKey } = await pairOf(signer);
  return (await jwtVerify(token, publicKey, { audience })).payload;
}

/** The key by which others check what the signer has signed. */
export async function publishedKeys(signer: Signer) {
  const { publicKey } = await pairOf(signer);
  return { keys: [{ ...(await exportJWK(publicKey)), kid: 'current', alg: 'RS256', use: 'sig' }] };
}
