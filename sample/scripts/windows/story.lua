-- The ferryman's dialogue for each chapter, line by line, when no other page is open. "on_end" is called after his last line.
local saved = require "rules.saved"
local tasks = require "rules.tasks"
local words = require "words"
local window = require "windows.window"

local story = window.new("story")
local pause, seconds_per_letter = 1, 0.025
local chapter, line, letters
local waited = 0

local function speak()
  local label, text = story:part("speech", "UILabel"), words.chapters[chapter][line]
  label.text = text
  local linear, once, first_to_last = 0, 0, 0
  letters = TweenLetters.BeginTween(label.GameObject, #text * seconds_per_letter, linear, once, first_to_last, 0.85, false,
    Vector2.zero, Vector2.zero, Vector3.New(0, -10, 0), Vector3.zero, Vector3.one, 0)
end

-- The first touch completes the typewriter effect, and the next one advances to the next line.
function story.advance()
  if not story.root then return end
  if letters.tweenFactor < 1 then
    letters.tweenFactor = 1
  elseif words.chapters[chapter][line + 1] then
    line = line + 1
    speak()
  else
    story:close()
  end
end

function story.loaded()
  chapter, line = saved.chapter, 1
  UIEventListener.Get(story:part("page")).on_click = story.advance
  speak()
end

function story.show() story:part("speech", "UILabel").text = words.chapters[chapter][line] end

-- Closes the dialogue if the player completes the task while it is open.
function story.update()
  if chapter ~= saved.chapter then story:close() end
end

function story.closed()
  if chapter ~= saved.chapter then return end
  saved.told = true
  if tasks.all_done() then story.on_end() end
end

-- The page covers the water, so it waits until the player stops tapping; a stray tap would dismiss it.
function story.wait_for_turn(seconds)
  local Input = EbonEngine.Input
  local is_busy = window.has_page() or Input.GetMouseButtonDown(0) or Input.GetMouseButton(0)
  waited = (saved.told or is_busy) and 0 or waited + seconds
  if waited > pause then story:open() end
end

return story
