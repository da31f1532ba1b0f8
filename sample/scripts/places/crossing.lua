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
local other_role = 1
local passenger -- the player's model in the boat; nil outside the cutscene

function crossing.is_playing() return passenger ~= nil end

local function arrive() travel.go "landing" end
voyage.on_skip = arrive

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

local function board()
  local story, is_shown
  local function shown() is_shown = true end
  window.close_pages()
  hud:close()
  voyage:open()
  passenger = ModelDataManager.GetInstance():CreateModelData(1, other_role, shown, player.look(), false, shown)
  director:LoadCinema("crossing", function(root) story = root end)
  repeat coroutine.yield() until story and is_shown and voyage.root
  local boat = scenery.part "Boat"
  seat(boat)
  bind_actor(story, "Boat", boat)
  bind_actor(story, "Eye", E.Camera.Main.GameObject)
  director:SetGuiEventCallback(on_event)
  director.onComplete = arrive
  director:Play()
end

function crossing.begin() travel.behind_transition(board) end

function crossing.stop()
  if not passenger then return end
  passenger:Destroy(false)
  passenger = nil
  director:Stop()
  voyage:close()
end

return crossing
