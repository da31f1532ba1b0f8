-- The chat, as rich text: coloured names, emoticons and clickable keepsakes.
local river = require "river"
local saved = require "rules.saved"
local tasks = require "rules.tasks"
local keepsakes = require "rules.keepsakes"
local words = require "words"

local Input = EbonEngine.Input
local chat = require("windows.window").new("chat")
local most, lines_in_sight = 100, 8
local touched_keepsake = 1 -- the id of the rich text's click event
local ferryman, own = -1, -2 -- sender ids that no message can have
local faces = { smile = ":)", wonder = ":o", heart = "<3", lamp = "(*)" }

local calls = { { who = ferryman, pick = function() return words.greeting end } } -- the oldest first
local answer, answer_in -- the ferryman's pending reply, and its delay in seconds
local list, field
local is_shown, draft = false, "" -- what was typed while the field was closed or without the focus
local follows, frames_to_settle = 0, 8 -- the list stays scrolled to the end while new rows get their heights
local heights -- of the messages that have been laid out

-- Escapes markup in other players' text: an empty element after each character that would begin a tag or a code separates it from the
-- rest.
local function plain(text)
  text = text:gsub("%c", " ")
  for name, typed in pairs(faces) do text = text:gsub(typed:gsub("%p", "%%%0"), "\1" .. name .. "\2") end
  text = text:gsub("[<%[\\]", "%0<cut/>")
  return (text:gsub("\1(%a+)\2", "<sprite atlas='ferry' sprite='%1' width='28' height='28'/>"))
end

local function colored(digits, text) return ("<font size='24' color='#%s'>%s</font>"):format(digits, text) end

local function rich_text(call)
  local name = call.who == ferryman and colored("8f3a28", words.ferryman .. words.says)
    or call.who == own and colored("2e6b6b", words.you .. words.says)
    or colored("3c5480", words.traveller:format(call.who) .. words.says)
  local keepsake = call.keepsake
  if not keepsake then return name .. colored("2b2e40", plain(call.text or call.pick())) end
  local link = colored("cc5c3d", "<u>" .. words.name_of(keepsake) .. "</u> " .. words.star:rep(keepsake.grade))
  return ("%s<event id='%d' param='%d' scroll='true'>%s</event>"):format(name, touched_keepsake, keepsake.number, link)
end

-- A row's height is that of its laid-out text.
local function fill(line, index, label)
  local text = rich_text(calls[index + 1])
  local height = heights[text]
  if height then list:SetCellHeight(index, height) end
  Util.SetTransformLocalPos(label.Transform, -label.width / 2, line:Get("UIWidget").height / 2, 0)
  label.text = text
  label:AddCallback(touched_keepsake, function(_, number) chat.on_keepsake(keepsakes.all[tonumber(number)]) end)
  label.layoutCallback = function(_, _, high, lines)
    if not list or heights[text] then return end
    heights[text] = high + lines * label.lineInterval + 10
    list:UpdateAll()
  end
end

local function add(call)
  table.insert(calls, call)
  if #calls > most then table.remove(calls, 1) end
  if not chat.wanted and call.who ~= own then chat.on_unread() end
  if not list then return end
  local reads_older = list:GetFirstCellIndex() < #calls - lines_in_sight - 1
  if call.who == own or not reads_older then follows = frames_to_settle end
  list:ResetCellNum(#calls)
  list:UpdateAll()
end

function chat.hear(who, number, text)
  local keepsake = keepsakes.all[number]
  if not keepsake and not text:find("%S") then return end
  add { who = who == saved.traveller and own or who, keepsake = keepsake, text = text }
end

function chat.say(text, keepsake)
  chat:open()
  river.send_chat(saved.traveller, keepsake and keepsake.number or 0, text)
  tasks.count("call")
  if river.is_connected() then return end
  local which = math.random(#words.answers)
  answer, answer_in = function() return keepsake and words.admires or words.answers[which] end, 1.2
end

function chat.answer(seconds)
  if not answer then return end
  answer_in = answer_in - seconds
  if answer_in > 0 then return end
  add { who = ferryman, pick = answer }
  answer = nil
end

local function send()
  local text = field.value
  local is_visible = field.label.printedSize.x > 0 -- the font may lack all of its characters
  field.value = ""
  if text:find("%S") and is_visible then chat.say(text) end
end

-- Gives the field the focus and all that was typed without it, with its backspaces and returns.
local function resume_typing()
  for line, is_sent in draft:gmatch "([^\n]*)(\n?)" do
    field:Insert(line)
    if is_sent ~= "" then send() end
  end
  field.isSelected, draft = true, ""
end

-- Acts at once, and not when the button has sprung back: the player may be typing on already.
local function on_click(name, act)
  UIEventListener.Get(chat:part(name)).on_click = function()
    act()
    resume_typing()
  end
end

-- Opens the chat at once, and not when the button has sprung back: the next letters are for it.
function chat.open_with(button)
  UIEventListener.Get(button).on_click = function() chat:open() end
end

function chat.loaded()
  heights = {}
  list = chat:make_list(chat:part("line", "UIWidget"), #calls, fill, "words|UIRichlabel")
  follows = frames_to_settle

  field = chat:part("typed", "UIInput")
  field.selectAllTextOnFocus = false
  UIEventListener.Get(field.GameObject).on_submit = send
  on_click("send", send)
  for name, typed in pairs(faces) do
    on_click(name, function() draft = draft .. typed end)
  end
  river.connect()
end

-- Called in every frame without a selected text field. While the chat is open, all letters are for it: a touch on a button or on the
-- messages takes the focus from the field, and the next letter after it gives it back.
function chat.takes_text()
  if not chat.wanted then return false end
  draft = draft .. Input.Typed
  if is_shown and draft ~= "" and Input.TouchCount == 0 then resume_typing() end
  return true
end

function chat.displayed()
  is_shown = true
  resume_typing()
end

function chat.show()
  chat:write("company", river.is_connected() and words.company or words.alone)
  list:UpdateAll()
end

function chat.update()
  if follows == 0 then return end
  follows = follows - 1
  list:MoveToMax(true)
end

function chat.closed()
  draft = field.value .. draft
  list, field, is_shown = nil, nil, false
end

return chat
