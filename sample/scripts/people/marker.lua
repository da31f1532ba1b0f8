-- The ring on the ground that marks the player's destination.
local marker = {}
local ring, age

-- Creates the ring. Called in each place, because a scene switch destroys it.
function marker.begin()
  ring = SyncResLoader.LoadGameObjectFromBundle("marker.ebon3d"):Clone()
  ring.Active = false
end

function marker.show(place, at)
  ring.Active, age = true, 0
  ring.Transform.EulerAngles = Vector3.New(place.tilt, 0, 0)
  Util.SetTransformPos(ring.Transform, at.x, place.height(at.x, at.y) + 0.04, -at.y)
end

function marker.hide() ring.Active = false end

function marker.update(seconds)
  if not ring.Active then return end
  age = age + seconds
  local size = 1 + 0.7 * math.exp(-9 * age) + 0.06 * math.sin(6 * age)
  Util.SetTransformLocalScale(ring.Transform, size, size, size)
end

return marker
