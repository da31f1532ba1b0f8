-- Holds the current place and moves the player to another: the screen freezes, the client switches the scene, and the frozen
-- image dissolves once the new place has loaded.
--
-- A place is a module in "places". Every place has
--   name, tasks                         its scene, and the tasks that the client's scene switch runs for it
--   enter(from), leave(), update(seconds)
--   apply_settings()                    applies the player's settings
-- It may have touch(screen point), drag(fraction of the screen's width) and is_ready(). A walkable place also has
--   tilt                                degrees by which its figures lean, for a 2D map
--   arrivals, spots                     start positions by previous place, and points of interest by name
--   ground(screen point), height(x, y)  the map position under a touch, and the ground's height there
--   passage(from, to)                   optional: the gate or lift between two points
--   lift(x, y)                          optional: the lift { x =, y =, is_moving = } in whose shaft the point lies, or nil
--   lend_lift(y, seconds)               optional: moves the lift for another player in its shaft
local travel = { place = nil } -- nil between two places

local scenes = SceneLoadHelper.Instance
local dissolve_seconds = 0.9
local patience = 8 -- seconds until a place is shown without what has not come yet, such as a window that must be downloaded
local last_steps, succeeded = { [2] = 3, [4] = 5, [6] = 7, [10] = 11 }, 100 -- the final step of each two-step task, and the state that means success
local listeners = {}
local transition -- the running transition: a coroutine, resumed every frame with the frame time
local is_dissolving -- its new place can be seen and played

-- A listener may have enter(place, from), leave(place), update(seconds, place), is_ready(), and touch(point, place), which
-- returns true if it handled the touch. Listeners are called in order of registration; leave and touch in reverse order.
function travel.listen(listener) listeners[#listeners + 1] = listener end

function travel.is_under_way() return transition ~= nil end

local function enter(place, from)
  travel.place = place
  ModelData.AdjustAngleFor2D = place.tilt or 0 -- applies to models created from now on
  place.enter(from)
  for _, listener in ipairs(listeners) do
    if listener.enter then listener.enter(place, from) end
  end
  print("[travel]", "at the " .. place.name)
end

local function leave()
  local place = travel.place
  if not place then return end
  for i = #listeners, 1, -1 do
    if listeners[i].leave then listeners[i].leave(place) end
  end
  place.leave()
  travel.place = nil
  return place.name
end

local function is_loaded()
  for _, part in ipairs { travel.place, unpack(listeners) } do
    if part.is_ready and not part.is_ready() then return false end
  end
  return true
end

-- Switches the scene and waits for it. False if a part of the place could not be loaded; the client has logged which.
local function switch(place)
  local switched = false
  scenes.CurrentSceneData, scenes.CurrentSceneComponent = place.name, place.name
  scenes:SwitchScene(place.name, place.tasks, function() switched = true end)
  repeat coroutine.yield() until switched
  for _, task in ipairs(place.tasks) do
    if scenes:GetTaskStateByIndex(last_steps[task] or task) ~= succeeded then return false end
  end
  return true
end

local function dissolve(change)
  local fader = Fadewick.Instance
  fader:TransitionMaskFXNotEffect("J/Transition/Mask", "textures/clouds.png")
  coroutine.yield() -- the screen is captured at the end of this frame
  change()
  is_dissolving = true
  local progress = 0
  while progress < 1 do
    fader:SetProgress(progress)
    progress = progress + math.min(coroutine.yield(), 0.1) / dissolve_seconds
  end
  fader:cleanup()
end

-- Runs a function behind the frozen screen. It may wait for frames with coroutine.yield. A new transition replaces one that is
-- dissolving already.
function travel.behind_transition(change, on_shown)
  if transition and not is_dissolving then return end
  is_dissolving = false
  transition = coroutine.create(function()
    dissolve(change)
    if on_shown then on_shown() end
  end)
end

-- Changes the place. Only for functions that run behind the frozen screen.
function travel.move(name)
  local place, from = require("places." .. name), leave()
  if not switch(place) then
    place = require "places.ferry"
    switch(place)
  end
  enter(place, from)
  local waited = 0
  repeat waited = waited + coroutine.yield() until is_loaded() or waited > patience
  place.apply_settings()
end

function travel.go(name)
  travel.behind_transition(function() travel.move(name) end, function() print("[travel]", "the " .. travel.place.name .. " is shown") end)
end

-- Enters the first place. The ferry needs no scene switch, so it is entered at once.
function travel.begin(name)
  if name == "ferry" then enter(require "places.ferry") else travel.go(name) end
end

function travel.touch(point)
  local place = travel.place
  if not place or transition and not is_dissolving or place.touch and place.touch(point) then return end
  for i = #listeners, 1, -1 do
    if listeners[i].touch and listeners[i].touch(point, place) then return end
  end
end

function travel.drag(part)
  if travel.place and travel.place.drag then travel.place.drag(part) end
end

function travel.update(seconds)
  if transition then
    local running = transition
    local ok, failure = coroutine.resume(running, seconds)
    if coroutine.status(running) == "dead" and transition == running then transition = nil end
    if not ok then
      Fadewick.Instance:cleanup() -- otherwise the frozen image would hide the error box
      error(debug.traceback(running, failure))
    end
  end
  local place = travel.place
  if not place then return end
  for _, listener in ipairs(listeners) do
    if listener.update then listener.update(seconds, place) end
  end
  place.update(seconds) -- last, so that its camera follows without lag
end

return travel
