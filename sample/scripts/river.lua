-- The network layer. With a server, lanterns and chat messages appear when the server broadcasts them. Without one they appear
-- locally.
local network = NetManager.GetInstance()

-- The message types and their field formats.
local lantern = { kind = 1001, fields = "ff" }     -- position
local chat = { kind = 1002, fields = "HHs240" }    -- sender, the keepsake shown or 0, text
local walk = { kind = 1003, fields = "Hs12s4HffffH" } -- sender, place, outfit, 1 if riding, position, goal, 1 if jumping
local messages = { [lantern.kind] = lantern, [chat.kind] = chat, [walk.kind] = walk }

local river = {}
local link, connecting, on_connection_change

local function send(message, ...)
  if not link then return message.arrived(...) end
  Protocal.WriteBegin(message.kind)
  Protocal.WriteFMT(message.fields, ...)
  Protocal.Send(link)
end

function river.float(x, z) send(lantern, x, z) end
function river.send_chat(who, keepsake, text) send(chat, who, keepsake, text) end
function river.walk(...) send(walk, ...) end
function river.is_connected() return link ~= nil end

function river.listen(on_lantern, on_chat, on_walk, on_change)
  lantern.arrived, chat.arrived, walk.arrived, on_connection_change = on_lantern, on_chat, on_walk, on_change
  network:OnInit()
  network:Stop() -- after an update the game restarts, and so does its connection
  network:Start()
  river.connect()
end

function river.connect()
  local server = PlatformTable.common.river_server
  if link or connecting or not server then return end
  local host, port = server:match("(.+):(%d+)")
  connecting = true
  network:ConnectAsyn(host, tonumber(port), 3000)
end

function river.connected(ok, id)
  connecting, link = false, ok and id or nil
  print("[river]", ok and "others are here" or "nobody else is here")
  on_connection_change()
end

function river.disconnected(id)
  if id ~= link then return end
  link = nil
  on_connection_change()
end

function river.received(kind)
  local message = messages[kind]
  if message then message.arrived(Protocal.ReadFMT(message.fields)) end
end

function river.update() network:Update() end
function river.leave() network:OnDestroy() end

return river
