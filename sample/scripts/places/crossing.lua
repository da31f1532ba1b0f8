-- The crossing: a cutscene at the ferry, with the player in the boat. Its timeline is "bundles/story/crossing.bundle".
local E = EbonEngine
local travel = require "travel"
local player = require "people.player"
local scenery = require "world.place"
local window = require "windows.window"
local hud = require "windows.hud"
local voyage = require "windows.voyage"

local crossing = {}
local director = OlvistaMgr.New()
local other_role, patience = 1, 5 -- model type, seconds
local passenger -- the player's model in the boat; nil outside the cutscene

function crossing.is_playing() return passenger ~= nil end

local function arrive() travel.go "landing" end
function voyage.on_skip() -- not by a second touch on "Cross"
  if not travel.is_under_way() then arrive() end
end

local function on_event(_, event, line)
  if event == "say" then voyage.say(line) elseif event == "arrive" then arrive() end
end

local function seat(boat)
  passenger:SetPosition(0, 0, 0)
  passenger:SetScale(0.58) -- to match the ferryman's size
  passenger:GetTransform():SetParent(boat.Transform, false)
  passenger:SetLocalPosition(0, 0.2, 1)
end

local function bind_actor(story, track, actor)
  actor.Transform:SetParent(story.Transform:Find "Actors", true)
  director:SetCinemaActor("Cutscene/" .. track, "Actors/" .. actor.Name)
end

-- If a part of the cutscene does not load, the player lands at once.
local function board()
  local story, boat, is_shown, waited = nil, nil, false, 0
  local function shown()
    is_shown = true
    if boat then seat(boat) end -- the player's own look replaces a stand-in, which had the seat
  end
  window.close_pages()
  hud:close()
  voyage:open()
  passenger = ModelDataManager.GetInstance():CreateModelData(1, other_role, shown, player.look(), false, shown)
  director:LoadCinema("crossing", function(root)
    story = root
    if not passenger then director:Stop() end -- too late
  end)
  repeat
    waited = waited + coroutine.yield()
    if waited > patience then return travel.move "landing" end
  until story and is_shown and voyage.root
  boat = scenery.part "Boat"
  seat(boat)
  bind_actor(story, "Boat", boat)
  bind_actor(story, "Eye", E.Camera.Main.GameObject)
  director:SetGuiEventCallback(on_event)
  director.onComplete = arrive
  director:Play()
end

function crossing.begin() -- not by a second touch on "Ferry"
  if not travel.is_under_way() then travel.behind_transition(board) end
end

function crossing.stop()
  if not passenger then return end
  passenger:Destroy(false)
  passenger = nil
  director:Stop()
  voyage:close()
end

return crossing
