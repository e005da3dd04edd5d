/** A page with an empty frame, for files that nobody has uploaded. */
export const samplePdf = `%PDF-1.1
1 0 obj <</Type /Catalog /Pages 2 0 R>> endobj
2 0 obj <</Type /Pages /Kids [3 0 R] /Count 1>> endobj
3 0 obj <</Type /Page /Parent 2 0 R /MediaBox [0 0 842 595] /Contents 4 0 R>> endobj
4 0 obj <</Length 18>> stream
57 14 771 567 re S
endstream endobj
trailer <</Root 1 0 R>>
%%EOF`;
