import { BarcodeDetector, prepareZXingModule } from 'barcode-detector/ponyfill'
// It comes with barcode-detector, which would otherwise fetch it from a foreign host.
import decoder from 'zxing-wasm/reader/zxing_reader.wasm?url'

/** Reads codes from pictures. Large: import it when first needed. */

let detector: Promise<BarcodeDetector> | undefined

async function createDetector(): Promise<BarcodeDetector> {
  await prepareZXingModule({
    // Each try needs a function of its own, or it gets the failure of the one before.
    overrides: { locateFile: (file: string, folder: string) => (file.endsWith('.wasm') ? decoder : folder + file) },
    fireImmediately: true,
  })
  // Only now: a detector fetches what isn't there yet by itself, from that foreign host.
  return new BarcodeDetector({
    // Kinds without a check digit are left out: stripes of any sort would pass for them.
    formats: ['qr_code', 'data_matrix', 'code_128', 'code_93', 'ean_13', 'ean_8'],
  })
}

/** Fetches the decoder. Where that fails, the next call tries again. */
export function prepareDecoder(): Promise<BarcodeDetector> {
  detector ??= createDetector().catch((error) => {
    detector = undefined
    throw error
  })
  return detector
}

/** The text of the first code in a picture, if there is one. */
export async function readCode(picture: HTMLVideoElement | HTMLCanvasElement): Promise<string | undefined> {
  const codes = await (await prepareDecoder()).detect(picture)
  return codes.find(({ rawValue }) => rawValue)?.rawValue
}
