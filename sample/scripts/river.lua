-- The river runs past other players: with a server, a lantern is afloat when the server says so, to everybody. Without
-- one the river is the player's own.
local network = NetManager.GetInstance()
local lantern = 1001 -- the message's kind; its place follows as two numbers

local river = {}
local link, arrived

function river.listen(on_lantern)
  arrived = on_lantern
  local server = PlatformTable.common.river_server
  if not server then return end
  local host, port = server:match("(.+):(%d+)")
  network:OnInit()
  network:Stop() -- after an update the game starts over, and so does its link
  network:Start()
  network:ConnectAsyn(host, tonumber(port), 3000)
end

function river.connected(ok, id)
  if ok then link = id end
  print("[river]", ok and "others are here" or "nobody else is here")
end

function river.disconnected() link = nil end

function river.send(x, z)
  if not link then return arrived(x, z) end
  Protocal.WriteBegin(lantern)
  Protocal.WriteFMT("ff", x, z)
  Protocal.Send(link)
end

function river.received(kind)
  if kind == lantern then arrived(Protocal.ReadFMT("ff")) end
end

function river.update() network:Update() end
function river.leave() network:OnDestroy() end

return river
