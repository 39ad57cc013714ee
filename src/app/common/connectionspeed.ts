/*
 * Times the download of a test picture and logs the rate.
 */
import { environment } from '../../environments/environment';

const pictureBits = 40_000_000;

/** Writes to the console how fast the test picture arrived. */
export async function measureConnectionSpeed(): Promise<void> {
  const start = Date.now();
  const picture = new Image();
  // The start time makes each address new, so no cached copy is measured.
  picture.src = `${environment.speedTestPicture}?nnn=${start}`;
  try {
    await picture.decode();
  } catch {
    alert('Invalid image, or error downloading');
    return;
  }
  // 40,000,000 bits in 2000 ms give 20,000,000 bps, logged as 19.07 Mbps.
  const bps = pictureBits / ((Date.now() - start) / 1000);
  const speeds = [bps, bps / 1024, bps / 1024 ** 2].map((speed) => speed.toFixed(2));
  console.log(`Your connection speed is: ${speeds[0]} bps ${speeds[1]} kbps ${speeds[2]} Mbps`);
}
