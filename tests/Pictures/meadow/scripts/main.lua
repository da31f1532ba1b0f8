-- A meadow in four kinds of weather. A tap changes the weather, and dragging brushes through the flowers.
local meadow = require "meadow"
local weather = require "weather"

function start()
  meadow.build()
  weather.show(os.getenv "MEADOW_WEATHER" or "flowers")

  local input = InputEventManager.GetInstance()
  input.onClick = weather.next
  input.onDrag = function(position)
    local ground = input:GetHitTerrianPos(Vector3.New(position.x, position.y, 0))
    if input:IsCanReach() then meadow.push(ground.x, ground.z) end
  end
  started = true
end

function update()
  meadow.breeze()
end
