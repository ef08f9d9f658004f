import { BarcodeDetector, prepareZXingModule } from 'barcode-detector/ponyfill'
// Otherwise barcode-detector would download the decoder from a third-party host. Both packages have to be updated
// together: barcode-detector needs exactly this version of zxing-wasm.
import decoder from 'zxing-wasm/reader/zxing_reader.wasm?url'

/** Reads codes from pictures. This module is large: import it when it is first needed. */

let detector: Promise<BarcodeDetector> | undefined

async function createDetector(): Promise<BarcodeDetector> {
  await prepareZXingModule({
    // Each attempt needs a function of its own, or it gets the failure of the previous attempt.
    overrides: { locateFile: (file: string, folder: string) => (file.endsWith('.wasm') ? decoder : folder + file) },
    fireImmediately: true,
  })
  // Create the detector only now: without a prepared decoder, it would download one from that third-party host.
  return new BarcodeDetector({
    // Formats without a check digit are left out: any stripes could pass for them.
    formats: ['qr_code', 'data_matrix', 'code_128', 'code_93', 'ean_13', 'ean_8'],
  })
}

/** Loads the decoder. If that fails, the next call retries. */
export function prepareDecoder(): Promise<BarcodeDetector> {
  detector ??= createDetector().catch((error) => {
    detector = undefined
    throw error
  })
  return detector
}

/** Returns the text of the first code in a picture, or `undefined` if there is none. */
export async function readCode(picture: HTMLVideoElement | HTMLCanvasElement): Promise<string | undefined> {
  const codes = await (await prepareDecoder()).detect(picture)
  return codes.find(({ rawValue }) => rawValue)?.rawValue
}
