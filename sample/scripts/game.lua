-- The ferry at the foot of the mountains: who tells whom. "world" is what stands there, "rules" what counts, and
-- "windows" what the player reads and presses.
local river = require "river"
local saved = require "rules.saved"
local tasks = require "rules.tasks"
local keepsakes = require "rules.keepsakes"
local light = require "rules.light"
local place = require "world.place"
local view = require "world.view"
local hours = require "world.hours"
local lanterns = require "world.lanterns"
local fireflies = require "world.fireflies"
local hands = require "world.hands"
local window = require "windows.window"
local hud = require "windows.hud"
local numbers = require "windows.numbers"
local story = require "windows.story"
local bag = require "windows.bag"
local chat = require "windows.chat"
local choices = require "windows.choices"

local game = {}

local function release(thing)
  local age = lanterns.release(thing)
  if not age then return end
  local gained, streak = light.gather(age)
  place.chime(streak)
  numbers.float(view.where(thing), gained, streak)
  local found = keepsakes.search()
  if not found then return end
  place.cheer()
  hud.announce(found)
end

-- A touch on the water sets a lantern afloat; one on a lantern lets it rise; one on the pavilion lights its lamps.
local function touch(thing, point)
  if thing == place.pavilion then
    saved.lamps = not saved.lamps
    place.light(saved.lamps)
  elseif thing then
    release(thing)
  elseif point then
    river.float(point.x, point.z)
    tasks.count("float")
  end
end

local function next_hour() saved.hour = hours.after(saved.hour) end

-- What the player has chosen takes effect, and so does the hour.
local function follow_choices()
  place.volume(saved.music, saved.sound)
  view.quality(saved.quality)
  hours.pass(saved.hour)
  fireflies.show(saved.hour)
end

hud.acts = {
  bag = function() bag:toggle() end,
  chat = function() chat:toggle() end,
  choices = function() choices:toggle() end,
  quest = tasks.tell_again,
  hour = next_hour,
}
local keys = {
  b = hud.acts.bag, c = hud.acts.chat, escape = window.close_topmost, enter = story.go_on,
  space = function() if story.wanted then story.go_on() else next_hour() end end,
}

bag.on_shown_to_others = function(keepsake) chat.say("", keepsake) end
chat.on_keepsake = bag.look_at
chat.on_unread = hud.count_call
story.on_end = function()
  saved.hour = "night"
  lanterns.celebrate(14)
end
view.on_slow = function() saved.quality = saved.quality or "medium" end
UIButton.onPlayDefaultSound = function() place.chime() end

-- The loading view goes when the first window stands before the first picture.
function hud.displayed() UILoadPanel.Instance:Destroy() end

function game.start()
  window.close_all()
  place.build()
  place.update()
  place.light(saved.lamps)
  view.open()
  saved.hour = hours.begin(saved.hour)
  lanterns.begin(48)
  fireflies.begin()
  follow_choices()
  place.play_music()
  hands.listen(touch, view.turn, keys)
  river.listen(lanterns.set, chat.hear, window.show_all)
  hud:open()
  print("[game]", "started")
end

function game.update(seconds)
  hands.update()
  river.update()
  hours.update(seconds)
  place.update()
  lanterns.update(seconds)
  view.update(seconds)
  if saved.store() then
    follow_choices()
    window.show_all()
  end
  window.update(seconds)
  chat.answer(seconds)
  story.wait_for_turn(seconds)
end

function game.stop()
  saved.store()
  river.leave()
  print("[game]", "stopped with " .. saved.light .. " light")
end

return game
