-- Shorthands for the tests of cutscenes.
director = OlvistaMgr.New()

local function note(...)
  local words = { ... }
  for i, word in ipairs(words) do
    if type(word) == "number" then words[i] = string.format("%.3g", word) end
    if type(word) == "table" then words[i] = string.format("(%.3g %.3g %.3g)", word.r, word.g, word.b) end
  end
  hear(unpack(words))
  if onEvent then onEvent(...) end
end

-- Loads "crossing" with the model "hero" in it; "story" is its root then.
function loadCrossing()
  story = nil
  director:LoadCinema("crossing", function(root)
    local body = hero:GetInstanceObj()
    body.Name = "Hero"
    body.Transform:SetParent(root.Transform:Find("Actors"), true)
    director:SetCinemaActor("Cutscene/Hero", "Actors/Hero")
    director:SetCinemaActor("Cutscene2/Hero", "Actors/Hero")
    director:SetParentActor("Cutscene/Hero/board", "Ferry")
    director:SetCinemaShot("Cutscene2/closeup", "Close")
    director:InitModelDataDelegate("hero", hero)
    director:LoadCinemaAudio("Horn", "sound/story/horn")
    director:SetGuiEventCallback(note)
    director:SetModelEffectCallback(note)
    director.onComplete = function() hear("complete") end
    story = root
  end)
end
