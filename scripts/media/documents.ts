/** Functions that create small Office files. The files only contain what Office programs require. */
import { crc32, deflateRawSync } from 'node:zlib'

/** Returns a ZIP archive of text files. The keys are the paths in the archive. */
export const createZip = (files: Record<string, string>) => {
  const localEntries: Buffer[] = []
  const directoryEntries: Buffer[] = []
  let offset = 0
  for (const [path, text] of Object.entries(files)) {
    const content = Buffer.from(text)
    const compressedContent = deflateRawSync(content)
    const header = Buffer.alloc(26)
    header.writeUInt16LE(20, 0) // required version of the ZIP format: 2.0
    header.writeUInt16LE(0x0800, 2) // paths in UTF-8
    header.writeUInt16LE(8, 4) // compressed with deflate
    header.writeUInt32LE(0x5c210000, 6) // 1 January 2026
    header.writeUInt32LE(crc32(content), 10)
    header.writeUInt32LE(compressedContent.length, 14)
    header.writeUInt32LE(content.length, 18)
    header.writeUInt16LE(Buffer.byteLength(path), 22)
    const localEntry = Buffer.concat([Buffer.from('PK\x03\x04'), header, Buffer.from(path), compressedContent])
    const position = Buffer.alloc(14)
    position.writeUInt32LE(offset, 10)
    directoryEntries.push(Buffer.concat([Buffer.from('PK\x01\x02\x14\x00'), header, position, Buffer.from(path)]))
    localEntries.push(localEntry)
    offset += localEntry.length
  }
  const directorySize = directoryEntries.reduce((sum, entry) => sum + entry.length, 0)
  const end = Buffer.alloc(18)
  end.writeUInt16LE(directoryEntries.length, 4)
  end.writeUInt16LE(directoryEntries.length, 6)
  end.writeUInt32LE(directorySize, 8)
  end.writeUInt32LE(offset, 12)
  return Buffer.concat([...localEntries, ...directoryEntries, Buffer.from('PK\x05\x06'), end])
}

const xmlDeclaration = '<?xml version="1.0" encoding="UTF-8" standalone="yes"?>'
const schemaUrl = 'http://schemas.openxmlformats.org'
const relationshipTypes = `${schemaUrl}/officeDocument/2006/relationships`

/** Returns the XML file that lists the parts of a document. An Office document is a ZIP archive of XML files. */
const createRelationships = (targets: [type: string, path: string][]) => {
  const relationships = targets.map(
    ([type, path], index) =>
      `<Relationship Id="rId${index + 1}" Type="${relationshipTypes}/${type}" Target="${path}"/>`,
  )
  return `${xmlDeclaration}<Relationships xmlns="${schemaUrl}/package/2006/relationships">${relationships.join('')}</Relationships>`
}

/** Returns the XML file with the content type of each file in a document. */
const createContentTypes = (format: string, typesByPath: Record<string, string>) => {
  const types = Object.entries(typesByPath).map(
    ([path, type]) =>
      `<Override PartName="/${path}" ContentType="application/vnd.openxmlformats-officedocument.${format}.${type}+xml"/>`,
  )
  return `${xmlDeclaration}<Types xmlns="${schemaUrl}/package/2006/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/><Default Extension="xml" ContentType="application/xml"/>${types.join('')}</Types>`
}

/** Returns a DOCX file. */
export const createWordDocument = (title: string, paragraphs: string[]) => {
  const createParagraph = (text: string, style = '') =>
    `<w:p><w:r><w:rPr>${style}</w:rPr><w:t>${text}</w:t></w:r></w:p>`
  return createZip({
    '[Content_Types].xml': createContentTypes('wordprocessingml', { 'word/document.xml': 'document.main' }),
    '_rels/.rels': createRelationships([['officeDocument', 'word/document.xml']]),
    'word/document.xml': `${xmlDeclaration}<w:document xmlns:w="${schemaUrl}/wordprocessingml/2006/main"><w:body>${createParagraph(title, '<w:b/><w:sz w:val="40"/>')}${paragraphs.map((text) => createParagraph(text)).join('')}</w:body></w:document>`,
  })
}

/** Returns an XLSX file with one sheet. */
export const createSpreadsheet = (sheetName: string, rows: (string | number)[][]) => {
  const createCell = (value: string | number) =>
    typeof value === 'number' ? `<c><v>${value}</v></c>` : `<c t="inlineStr"><is><t>${value}</t></is></c>`
  return createZip({
    '[Content_Types].xml': createContentTypes('spreadsheetml', {
      'xl/workbook.xml': 'sheet.main',
      'xl/worksheets/sheet1.xml': 'worksheet',
    }),
    '_rels/.rels': createRelationships([['officeDocument', 'xl/workbook.xml']]),
    'xl/workbook.xml': `${xmlDeclaration}<workbook xmlns="${schemaUrl}/spreadsheetml/2006/main" xmlns:r="${relationshipTypes}"><sheets><sheet name="${sheetName}" sheetId="1" r:id="rId1"/></sheets></workbook>`,
    'xl/_rels/workbook.xml.rels': createRelationships([['worksheet', 'worksheets/sheet1.xml']]),
    'xl/worksheets/sheet1.xml': `${xmlDeclaration}<worksheet xmlns="${schemaUrl}/spreadsheetml/2006/main"><sheetData>${rows.map((row) => `<row>${row.map(createCell).join('')}</row>`).join('')}</sheetData></worksheet>`,
  })
}

/** Returns a PPTX file. */
export const createPresentation = (slides: { title: string; text: string }[]) => {
  const namespaces = `xmlns:a="${schemaUrl}/drawingml/2006/main" xmlns:r="${relationshipTypes}" xmlns:p="${schemaUrl}/presentationml/2006/main"`
  const createSlideContent = (shapes = '') =>
    `<p:cSld><p:spTree><p:nvGrpSpPr><p:cNvPr id="1" name=""/><p:cNvGrpSpPr/><p:nvPr/></p:nvGrpSpPr><p:grpSpPr/>${shapes}</p:spTree></p:cSld>`
  const createTextBox = (id: number, top: number, size: number, text: string) =>
    `<p:sp><p:nvSpPr><p:cNvPr id="${id}" name="Text ${id}"/><p:cNvSpPr txBox="1"/><p:nvPr/></p:nvSpPr><p:spPr><a:xfrm><a:off x="700000" y="${top}"/><a:ext cx="10700000" cy="1400000"/></a:xfrm><a:prstGeom prst="rect"><a:avLst/></a:prstGeom></p:spPr><p:txBody><a:bodyPr/><a:p><a:r><a:rPr lang="en-US" sz="${size}"/><a:t>${text}</a:t></a:r></a:p></p:txBody></p:sp>`
  const themeColours = {
    dk1: '0A4541',
    lt1: 'FFFFFF',
    dk2: '0F5C57',
    lt2: 'D9EFE6',
    accent1: '2C8C7F',
    accent2: 'F6B45E',
    accent3: 'C8553D',
    accent4: '3F66A8',
    accent5: '7B66A5',
    accent6: '48723F',
    hlink: '1F6F8B',
    folHlink: '4A3A68',
  }
  const themeColourElements = Object.entries(themeColours)
    .map(([name, colour]) => `<a:${name}><a:srgbClr val="${colour}"/></a:${name}>`)
    .join('')
  const fill = '<a:solidFill><a:schemeClr val="phClr"/></a:solidFill>'
  const font = '<a:latin typeface="Arial"/><a:ea typeface=""/><a:cs typeface=""/>'
  const colourMap =
    'bg1="lt1" tx1="dk1" bg2="lt2" tx2="dk2" accent1="accent1" accent2="accent2" accent3="accent3" accent4="accent4" accent5="accent5" accent6="accent6" hlink="hlink" folHlink="folHlink"'
  const slidePaths = slides.map((_, index) => `slides/slide${index + 1}.xml`)
  return createZip({
    '[Content_Types].xml': createContentTypes('presentationml', {
      'ppt/presentation.xml': 'presentation.main',
      'ppt/slideMasters/slideMaster1.xml': 'slideMaster',
      'ppt/slideLayouts/slideLayout1.xml': 'slideLayout',
      ...Object.fromEntries(slidePaths.map((path) => [`ppt/${path}`, 'slide'])),
    }).replace(
      '</Types>',
      '<Override PartName="/ppt/theme/theme1.xml" ContentType="application/vnd.openxmlformats-officedocument.theme+xml"/></Types>',
    ),
    '_rels/.rels': createRelationships([['officeDocument', 'ppt/presentation.xml']]),
    'ppt/presentation.xml': `${xmlDeclaration}<p:presentation ${namespaces}><p:sldMasterIdLst><p:sldMasterId id="2147483648" r:id="rId1"/></p:sldMasterIdLst><p:sldIdLst>${slidePaths.map((_, index) => `<p:sldId id="${256 + index}" r:id="rId${index + 2}"/>`).join('')}</p:sldIdLst><p:sldSz cx="12192000" cy="6858000"/><p:notesSz cx="6858000" cy="9144000"/></p:presentation>`,
    'ppt/_rels/presentation.xml.rels': createRelationships([
      ['slideMaster', 'slideMasters/slideMaster1.xml'],
      ...slidePaths.map((path): [string, string] => ['slide', path]),
    ]),
    'ppt/slideMasters/slideMaster1.xml': `${xmlDeclaration}<p:sldMaster ${namespaces}>${createSlideContent()}<p:clrMap ${colourMap}/><p:sldLayoutIdLst><p:sldLayoutId id="2147483649" r:id="rId1"/></p:sldLayoutIdLst></p:sldMaster>`,
    'ppt/slideMasters/_rels/slideMaster1.xml.rels': createRelationships([
      ['slideLayout', '../slideLayouts/slideLayout1.xml'],
      ['theme', '../theme/theme1.xml'],
    ]),
    'ppt/slideLayouts/slideLayout1.xml': `${xmlDeclaration}<p:sldLayout ${namespaces} type="blank">${createSlideContent()}<p:clrMapOvr><a:masterClrMapping/></p:clrMapOvr></p:sldLayout>`,
    'ppt/slideLayouts/_rels/slideLayout1.xml.rels': createRelationships([
      ['slideMaster', '../slideMasters/slideMaster1.xml'],
    ]),
    'ppt/theme/theme1.xml': `${xmlDeclaration}<a:theme xmlns:a="${schemaUrl}/drawingml/2006/main" name="Academy"><a:themeElements><a:clrScheme name="Academy">${themeColourElements}</a:clrScheme><a:fontScheme name="Academy"><a:majorFont>${font}</a:majorFont><a:minorFont>${font}</a:minorFont></a:fontScheme><a:fmtScheme name="Academy"><a:fillStyleLst>${fill.repeat(3)}</a:fillStyleLst><a:lnStyleLst>${`<a:ln w="9525">${fill}</a:ln>`.repeat(3)}</a:lnStyleLst><a:effectStyleLst>${'<a:effectStyle><a:effectLst/></a:effectStyle>'.repeat(3)}</a:effectStyleLst><a:bgFillStyleLst>${fill.repeat(3)}</a:bgFillStyleLst></a:fmtScheme></a:themeElements></a:theme>`,
    ...Object.fromEntries(
      slides.flatMap(({ title, text }, index) => [
        [
          `ppt/${slidePaths[index]}`,
          `${xmlDeclaration}<p:sld ${namespaces}>${createSlideContent(createTextBox(2, 900000, 4000, title) + createTextBox(3, 2600000, 2200, text))}<p:clrMapOvr><a:masterClrMapping/></p:clrMapOvr></p:sld>`,
        ],
        [
          `ppt/slides/_rels/slide${index + 1}.xml.rels`,
          createRelationships([['slideLayout', '../slideLayouts/slideLayout1.xml']]),
        ],
      ]),
    ),
  })
}
