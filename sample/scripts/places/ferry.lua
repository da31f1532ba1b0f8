-- The ferry at the foot of the mountains, where the game begins. Its parts are in "world".
local river = require "river"
local sounds = require "sounds"
local quality = require "quality"
local saved = require "rules.saved"
local tasks = require "rules.tasks"
local keepsakes = require "rules.keepsakes"
local light = require "rules.light"
local scenery = require "world.place"
local view = require "world.view"
local hours = require "world.hours"
local lanterns = require "world.lanterns"
local fireflies = require "world.fireflies"
local crossing = require "places.crossing"
local hud = require "windows.hud"
local numbers = require "windows.numbers"
local story = require "windows.story"

local ferry = { name = "ferry", tasks = { 1, 8, 9 } }

function ferry.enter()
  scenery.build()
  scenery.update()
  scenery.rock_boat()
  scenery.light(saved.lamps)
  view.open()
  saved.hour = hours.begin(saved.hour, scenery.part "Sun")
  lanterns.begin(48)
  fireflies.begin()
  ferry.apply_settings()
  hud:open()
end

function ferry.leave()
  crossing.stop()
  hud:close()
  lanterns.clear()
  view.close()
end

function ferry.is_ready() return hud.root ~= nil end

function ferry.apply_settings()
  view.set_mirror(quality.level().mirror)
  hours.pass(saved.hour)
  fireflies.show(saved.hour)
end

local function release(thing)
  local age = lanterns.release(thing)
  if not age then return end
  local gained, streak = light.gather(age)
  sounds.chime(streak)
  numbers.float(view.where(thing), gained, streak)
  local found = keepsakes.search()
  if not found then return end
  sounds.cheer()
  hud.announce(found)
end

-- Touching the water sets a lantern afloat, touching a lantern releases it, and touching the pavilion toggles its lamps.
function ferry.touch(screen)
  if crossing.is_playing() then return end
  local thing, point = view.under(screen)
  if thing == scenery.pavilion then
    saved.lamps = not saved.lamps
    scenery.light(saved.lamps)
  elseif thing then
    release(thing)
  elseif point then
    river.float(point.x, point.z)
    tasks.count("float")
  end
end

function ferry.drag(part) view.turn(60 * part) end

function ferry.update(seconds)
  hours.update(seconds)
  scenery.update()
  lanterns.update(seconds)
  if not crossing.is_playing() then
    scenery.rock_boat()
    view.update(seconds)
    story.wait_for_turn(seconds)
  end
  view.aim_mirror()
end

return ferry
