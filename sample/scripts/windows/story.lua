-- The ferryman's dialogue for each chapter, line by line, when no other page is open. "on_end" is called after his last line.
local saved = require "rules.saved"
local tasks = require "rules.tasks"
local words = require "words"
local window = require "windows.window"

local story = window.new("story")
local pause, seconds_per_letter = 1, 0.025
local chapter, letters
local waited = 0

-- Nil when the player has heard the whole chapter.
local function next_line() return words.chapters[saved.chapter][saved.heard + 1] end

local function speak()
  local label, text = story:part("speech", "UILabel"), next_line()
  label.text = text
  local linear, once, first_to_last = 0, 0, 0
  letters = TweenLetters.BeginTween(label.GameObject, #text * seconds_per_letter, linear, once, first_to_last, 0.85, false,
    Vector2.zero, Vector2.zero, Vector3.New(0, -10, 0), Vector3.zero, Vector3.one, 0)
end

-- Ends the chapter, also before its last line. Another page only interrupts it: he goes on with the same line when that has closed.
function story.finish()
  saved.heard = #words.chapters[saved.chapter]
  story:close()
  if tasks.all_done() then story.on_end() end
end

-- The first touch completes the typewriter effect, and the next one advances to the next line.
function story.advance()
  if not story.root then return end
  if letters.tweenFactor < 1 then
    letters.tweenFactor = 1
    return
  end
  saved.heard = saved.heard + 1
  if next_line() then speak() else story.finish() end
end

function story.loaded()
  chapter = saved.chapter
  UIEventListener.Get(story:part("page")).on_click = story.advance
  speak()
end

function story.show() story:part("speech", "UILabel").text = next_line() end

-- Closes the dialogue if the player completes the task while it is open.
function story.update()
  if chapter ~= saved.chapter then story:close() end
end

-- The page covers the water, so it waits until the player stops tapping; a stray tap would dismiss it.
function story.wait_for_turn(seconds)
  local Input = EbonEngine.Input
  local is_busy = window.has_page() or Input.GetMouseButtonDown(0) or Input.GetMouseButton(0)
  waited = (is_busy or not next_line()) and 0 or waited + seconds
  if waited > pause then story:open() end
end

return story
