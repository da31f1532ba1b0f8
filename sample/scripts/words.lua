-- Every word that the player reads, in each language.
return {
  zh = {
    title = "灯渡",
    below = "山下有水 水上有灯",
    hint = "点水面 放一盏灯    点灯 送它上天    空格 换时辰    L English    M 声音",
    count = "已放灯 %d 盏",
    choices = { title = "选择", language = "English", quiet = "静音", loud = "出声", hour = "换时辰" },
  },
  en = {
    title = "Lantern Ferry",
    below = "where the river meets the mountain",
    hint = "Touch the water to float a lantern, touch a lantern to let it rise    Space: next hour    L: 中文    M: sound",
    count = "%d lanterns so far",
    choices = { title = "Choices", language = "中文", quiet = "Sound off", loud = "Sound on", hour = "Next hour" },
  },
}
