return {
  language = "en",

  -- By window: the text of the label, button or field of that name.
  windows = {
    hud = { title = "Lantern Ferry", bag = "Bag", chat = "Chat", choices = "Settings", cross = "Cross" },
    bank = { wardrobe = "Clothes", ride = "Ride", chat = "Chat", choices = "Settings", cross = "Ferry" },
    voyage = { hint = "Touch to skip" },
    story = { speaker = "The ferryman" },
    bag = { title = "Bag", show = "Show in the chat", give = "Give to the ferryman" },
    chat = { title = "Across the river", typed = "Say something", send = "Send" },
    choices = {
      title = "Settings", music_name = "Music", sound_name = "Sounds", language_name = "Language",
      quality_name = "Picture", low = "Plain", medium = "Fine", high = "Finest", anew_name = "The story", anew = "Begin anew",
    },
    wardrobe = {
      title = "Wardrobe", hint = "Drag to turn",
      hat = "On the head", knot = "Topknot", straw = "Straw hat", fox = "Fox hood", blossoms = "Blossoms",
      coat = "Coat", wanderer = "Wanderer", festival = "Festival", scholar = "Scholar", guard = "Guard",
      held = "In the hand", bamboo = "Bamboo", sword = "Sword", parasol = "Parasol", broom = "Broom",
    },
    dialog = { yes = "Yes", no = "No" },
  },

  crossing = { aboard = "Stand still, traveller, and mind the lanterns.", ahead = "The town lies behind the mist. I will wait for you there." },
  places = {
    landing = { title = "Willow Landing", hint = "Touch the ground: walk through the gate" },
    town = { title = "Lantern Town", hint = "Find the garden, temple and island" },
  },
  weather = { fair = "Fair", rain = "Rain", snow = "Snow" },
  hours = { dusk = "Dusk", night = "Night", dawn = "Dawn" },
  ask_anew = "Begin the story anew?\nYour light and your keepsakes will be gone.",

  keepsake = "%s %s",
  materials = { amber = "Amber", coral = "Coral", silver = "Silver", lapis = "Lapis", jade = "Jade", quartz = "Quartz" },
  things = {
    carp = "carp", crane = "crane", fan = "fan", lotus = "lotus", bell = "bell", coin = "coin",
    gourd = "gourd", cup = "cup", key = "key", leaf = "leaf", boat = "boat", comb = "comb",
  },
  star = "★",
  wishes = {
    "Somebody wished for fine weather.", "Somebody wished for a good harvest.", "Somebody wished for a letter.",
    "Somebody wished for a safe return.", "Somebody wished to be remembered.",
  },
  missing = {
    dusk = "Not in your bag. It is found at dusk.",
    night = "Not in your bag. It is found by night.",
    dawn = "Not in your bag. It is found at dawn.",
  },
  found = "Found: %s",
  bag_count = "%d of %d kinds",
  ask_give = "%s: give it to the ferryman?\nHe thanks you with %d light.",

  strawman = "Straw man: touch to strike",
  people = {
    "Farmer Tian", "Peach", "Merchant Qian", "Old Bai", "Porter Shi", "Little Plum", "Uncle Millet", "Willow",
    "Big Ox", "Innkeeper Lu", "Little Bean", "Doctor Sun", "Cabbage Wang", "Lotus", "Swift Ma", "Tea seller Ye",
  },
  greetings = {
    "Good day, traveller!", "What a fine coat!", "Fresh from the fields!", "Did the ferryman talk your ear off?",
    "Have you tried the straw man?", "They say a white deer comes when called.",
  },

  company = "Others can hear you",
  alone = "Only the ferryman can hear you",
  you = "You",
  traveller = "Traveller %d",
  ferryman = "The ferryman",
  says = ": ",
  greeting = "Sound carries far here. :)",
  answers = {
    "The river has heard worse. :)", "Is that so? :o", "My grandmother used to say the same.",
    "Hush, you will wake the cranes.", "Put it in a lantern, then it keeps. (*)",
  },
  admires = "Now that is a fine one. <3",

  -- For each chapter the task, and what the ferryman says when it begins.
  chapters = {
    { task = "Touch the water: float 3 lanterns",
      "Good evening, traveller. I will take you across when you like. But look: the river is full of wishes.",
      "Add a few of your own. Touch the water, and a lantern will float there." },
    { task = "Touch 8 lanterns to let them rise",
      "There they go. But a wish that stays on the water only reaches the sea.",
      "Touch a lantern and it rises. The longer it has drifted, the more light it leaves you." },
    { task = "Open the bag and give a keepsake",
      "Did you hear that? People put keepsakes into their lanterns, and some fall out.",
      "Look into your bag. If you can spare one, I will pay for it in light." },
    { task = "Say something in the chat",
      "Thank you. My wife had one like it.",
      "There may be others on the far bank. Call across the river, and see who answers." },
    { task = "Let 12 lanterns rise by night",
      "Well called. The next thing needs the night. The button with the sky at the right lets the hours pass.",
      "Night lanterns carry silver and lapis. Send a dozen of them up." },
    { task = "Twice, let 5 rise in a row",
      "Look at that sky! But lanterns like company.",
      "Let one follow another quickly, and each shines brighter. Show me five in a row, twice." },
    { task = "Find 8 keepsakes at dawn",
      "Quick hands. You would make a ferryman.",
      "Jade and quartz only come with the morning mist. Let the dawn come, and find me eight." },
    { task = "Gather 3000 more light",
      "One thing is left. My own wish is an old and heavy one, and it takes much light to lift.",
      "Gather three thousand more. Fine keepsakes will help, if you can part with them." },
    { task = "Fill the bag, if you like",
      "That is enough. I wished that somebody would stay a while and keep me company.",
      "So it seems it was granted already. Look up, traveller: these are for you." },
  },
}
