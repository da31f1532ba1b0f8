-- Connects the game's modules. "places" holds the scenes, "people" the characters, "rules" the game rules and saved state, and
-- "windows" the UI.
local river = require "river"
local controls = require "controls"
local sounds = require "sounds"
local effects = require "effects"
local quality = require "quality"
local travel = require "travel"
local saved = require "rules.saved"
local tasks = require "rules.tasks"
local ferry = require "places.ferry"
local crossing = require "places.crossing"
local weather = require "places.weather"
local player = require "people.player"
local crowd = require "people.crowd"
local others = require "people.others"
local practice = require "people.practice"
local hours = require "world.hours"
local lanterns = require "world.lanterns"
local window = require "windows.window"
local hud = require "windows.hud"
local bank = require "windows.bank"
local minimap = require "windows.minimap"
local story = require "windows.story"
local bag = require "windows.bag"
local chat = require "windows.chat"
local choices = require "windows.choices"
local signs = require "windows.signs"
local wardrobe = require "windows.wardrobe"

local game = {}

local function next_hour() saved.hour = hours.after(saved.hour) end

-- Applies the player's settings and the time of day.
local function apply_settings()
  sounds.volume(saved.music, saved.sound)
  quality.apply()
  if travel.place then travel.place.apply_settings() end
end

hud.acts = {
  bag = function() bag:open() end,
  chat = function() chat:open() end,
  choices = function() choices:open() end,
  quest = tasks.repeat_story,
  hour = next_hour,
  cross = crossing.begin,
}
bank.acts.chat, bank.acts.choices = hud.acts.chat, hud.acts.choices
function bank.acts.wardrobe() wardrobe:open() end
function bank.acts.ride() player.rides = not player.rides end
bank.acts.hour = next_hour
function bank.acts.cross() travel.go "ferry" end
function bank.acts.weather()
  weather.change()
  bank:refresh()
end

-- A key also closes its page. It is ignored during the cutscene: the page would open behind the black bars.
local function toggle(page)
  return function() if not crossing.is_playing() then page:toggle() end end
end

local keys = {
  b = toggle(bag), c = toggle(chat), enter = story.advance,
  escape = function() if story.root then story.finish() else window.close_topmost() end end,
  space = function() if story.wanted then story.advance() else next_hour() end end,
}

travel.listen { leave = window.close_pages }
travel.listen(minimap)
travel.listen(bank)
travel.listen(effects)
travel.listen(signs.listener)
travel.listen(player)
travel.listen(crowd)
travel.listen(others)
travel.listen(practice)

bag.on_shown_to_others = function(keepsake) chat.say("", keepsake) end
chat.on_keepsake = bag.look_at
chat.on_unread = hud.count_unread
story.on_end = function()
  saved.hour = "night"
  lanterns.celebrate(14)
end
UIButton.onPlayDefaultSound = function() sounds.chime() end

local function float(x, z)
  if travel.place == ferry then lanterns.set(x, z) end
end

function game.start()
  apply_settings()
  sounds.play_music()
  controls.listen(travel.touch, travel.drag, keys, chat.takes_text)
  river.listen(float, chat.hear, others.hear, window.show_all)
  print("[game]", "started")
  travel.begin(os.getenv "FERRY_PLACE" or "ferry") -- for developers: "landing" or "town"
end

function game.update(seconds)
  controls.update()
  river.update(seconds)
  quality.update(seconds)
  travel.update(seconds)
  if saved.store() then
    apply_settings()
    window.show_all()
  end
  window.update(seconds)
  hud.forget_seen()
  chat.answer(seconds)
end

function game.stop()
  saved.store()
  river.leave()
  print("[game]", "stopped with " .. saved.light .. " light")
end

return game
