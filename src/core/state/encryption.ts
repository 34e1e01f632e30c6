import { cbc } from '@noble/ciphers/aes.js'
import { concatBytes, randomBytes, utf8ToBytes } from '@noble/ciphers/utils.js'
import { md5 } from '@noble/hashes/legacy.js'

// Encrypts texts in OpenSSL's salted format ("Salted__", salt, ciphertext; AES-256-CBC, key and IV from MD5), because the
// devices of existing users already contain data in this format.

const header = utf8ToBytes('Salted__')
const saltStart = header.length
const saltEnd = saltStart + 8

function deriveKeyAndIv(passphrase: string, salt: Uint8Array) {
  const secret = concatBytes(utf8ToBytes(passphrase), salt)
  const firstHash = md5(secret)
  const secondHash = md5(concatBytes(firstHash, secret))
  const thirdHash = md5(concatBytes(secondHash, secret))
  return { key: concatBytes(firstHash, secondHash), iv: thirdHash }
}

function createCipher(passphrase: string, salt: Uint8Array) {
  const { key, iv } = deriveKeyAndIv(passphrase, salt)
  return cbc(key, iv)
}

export function encrypt(text: string, passphrase: string) {
  const salt = randomBytes(8)
  const ciphertext = createCipher(passphrase, salt).encrypt(utf8ToBytes(text))
  return toBase64(concatBytes(header, salt, ciphertext))
}

export function decrypt(encryptedText: string, passphrase: string) {
  const bytes = fromBase64(encryptedText)
  const salt = bytes.subarray(saltStart, saltEnd)
  const textBytes = createCipher(passphrase, salt).decrypt(bytes.subarray(saltEnd))
  return new TextDecoder('utf-8', { fatal: true }).decode(textBytes)
}

function toBase64(bytes: Uint8Array) {
  let text = ''
  // `fromCharCode` fails if it gets too many arguments at once.
  const chunkSize = 0x8000
  for (let start = 0; start < bytes.length; start += chunkSize)
    text += String.fromCharCode(...bytes.subarray(start, start + chunkSize))
  return btoa(text)
}

/** Every start of the app waits for this, so use a loop: `Uint8Array.from` takes ten times as long. */
function fromBase64(base64: string) {
  const text = atob(base64)
  const bytes = new Uint8Array(text.length)
  for (let i = 0; i < text.length; i++) bytes[i] = text.charCodeAt(i)
  return bytes
}
