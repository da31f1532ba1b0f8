-- The name that a system gives its language, and the code that the game calls it by.
LanguageMapTable = {
  Chinese = "zh",
  ChineseSimplified = "zh",
  ChineseTraditional = "zh",
  English = "en",
  Unknown = "en",
}
