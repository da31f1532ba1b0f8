-- Maps the system's language name to the game's language code.
LanguageMapTable = {
  Chinese = "zh",
  ChineseSimplified = "zh",
  ChineseTraditional = "zh",
  English = "en",
  Unknown = "en",
}
