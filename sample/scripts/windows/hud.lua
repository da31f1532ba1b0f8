-- The HUD at the edges of the screen. "acts" holds the actions of its buttons.
local saved = require "rules.saved"
local tasks = require "rules.tasks"
local keepsakes = require "rules.keepsakes"
local words = require "words"
local numbers = require "windows.numbers"
local bag = require "windows.bag"
local chat = require "windows.chat"

local hud = require("windows.window").new("hud", { "keepsakes" })
local unseen = { finds = 0, calls = 0 } -- shown on the badges of two buttons
local notice_lasts, notice_left = 2.5, 0 -- seconds

function hud.loaded()
  for name, act in pairs(hud.acts) do hud:on_press(name, act) end
  chat.open_with(hud:part "chat")
  hud:part("notice", "UISprite").alpha = 0
  numbers.begin(hud:part("number"))
end

hud.closed = numbers.clear

function hud.show()
  local done, goal = keepsakes.kinds_owned(), #keepsakes.all
  if not tasks.all_done() then done, goal = saved.progress, tasks.goal() end
  hud:write("task", words.chapters[saved.chapter].task)
  hud:write("count", done .. " / " .. goal)
  hud:part("progress", "UIProgressBar").value = done / goal
  hud:write("light", tostring(saved.light))
  hud:write("hour", words.hours[saved.hour])
  hud:part("sky", "UISprite").spriteName = saved.hour
  for name, number in pairs(unseen) do
    hud:part(name).Active = number > 0
    hud:write("new_" .. name, number > 9 and "9+" or tostring(number))
  end
end

local function set_unseen(name, number)
  if unseen[name] == number then return end
  unseen[name] = number
  hud:refresh()
end

function hud.count_unread() set_unseen("calls", unseen.calls + 1) end

function hud.announce(keepsake)
  set_unseen("finds", unseen.finds + 1)
  if not hud.root then return end
  bag.picture(hud:part("picture", "UITexture"), keepsake)
  hud:write("found", words.found:format(words.name_of(keepsake)))
  TweenAlpha.Begin(hud:part("notice"), 0.2, 1)
  notice_left = notice_lasts
end

-- Called in every frame: the bag and the chat can be opened on the far bank too, where the HUD is closed.
function hud.forget_seen()
  local is_bag_empty = next(saved.bag) == nil
  if bag.wanted or is_bag_empty then set_unseen("finds", 0) end
  if chat.wanted then set_unseen("calls", 0) end
end

function hud.update(seconds)
  if notice_left <= 0 then return end
  notice_left = notice_left - seconds
  if notice_left <= 0 then TweenAlpha.Begin(hud:part("notice"), 0.5, 0) end
end

return hud
