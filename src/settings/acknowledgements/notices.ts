/** The day from which the library's data was retrieved; the credit line names it too. */
export const NDL_RETRIEVED_SINCE = "2026-11-11";
export const NDL_SOURCE_LINE = "出典：国立国会図書館書誌データ（2026年11月11日以降に取得）";
export const NDL_EDITED_LINE = "国立国会図書館書誌データをもとにQuillmere作成";

export const JMDICT_LICENSE_URL = "https://www.edrdg.org/edrdg/licence.html";
export const JMDICT_PROJECT_URL =
  "https://www.edrdg.org/wiki/index.php/JMdict-EDICT_Dictionary_Project";
