-- The network layer. With a server, lanterns and chat messages appear when the server broadcasts them. Without one they appear
-- locally.
local saved = require "rules.saved"
local network = NetManager.GetInstance()

-- The message types and their field formats.
local lantern = { kind = 1001, fields = "ff" }     -- position
local chat = { kind = 1002, fields = "HHs240", is_signed = true }    -- sender, the keepsake shown or 0, text
local walk = { kind = 1003, fields = "Hs12s4HffffH", is_signed = true } -- sender, place, outfit, 1 if riding, position, goal, 1 if jumping
local messages = { [lantern.kind] = lantern, [chat.kind] = chat, [walk.kind] = walk }

local river = {}
local retry_interval = 3 -- seconds
local link, connecting, on_connection_change
local retry_in -- after a lost connection, the seconds until the next try
local has_company -- as last reported
local returning = 0 -- own signed messages that the server has not broadcast yet

local function send(message, ...)
  if not link then return message.arrived(...) end
  Protocal.WriteBegin(message.kind)
  Protocal.WriteFMT(message.fields, ...)
  Protocal.Send(link)
  if message.is_signed then returning = returning + 1 end
end

function river.float(x, z) send(lantern, x, z) end
function river.send_chat(who, keepsake, text) send(chat, who, keepsake, text) end
function river.walk(...) send(walk, ...) end
function river.is_connected() return link ~= nil end

function river.listen(on_lantern, on_chat, on_walk, on_change)
  lantern.arrived, chat.arrived, walk.arrived, on_connection_change = on_lantern, on_chat, on_walk, on_change
  network:OnInit()
  network:Start()
  river.connect()
end

function river.connect()
  local server = PlatformTable.common.river_server
  if link or connecting or not server then return end
  local host, port = server:match("(.+):(%d+)")
  connecting = network:ConnectAsyn(host, tonumber(port), 3000) >= 0
end

local function set_link(id)
  link, returning = id, 0
  if has_company == (id ~= nil) then return end
  has_company = id ~= nil
  print("[river]", has_company and "others are here" or "nobody else is here")
  on_connection_change()
end

function river.connected(ok, id)
  connecting = false
  if ok then retry_in = nil end
  set_link(ok and id or nil)
end

function river.disconnected(id)
  if id ~= link then return end
  retry_in = retry_interval
  set_link(nil)
end

-- Own messages come back too. One more than were sent is another player's, who has drawn the same number.
local function deliver(message, who, ...)
  if message.is_signed and who == saved.traveller then
    returning = returning - 1
    if returning < 0 then saved.traveller, returning = saved.draw_traveller(), 0 end
  end
  message.arrived(who, ...)
end

function river.received(kind)
  local message = messages[kind]
  if message then deliver(message, Protocal.ReadFMT(message.fields)) end
end

function river.update(seconds)
  network:Update()
  if not retry_in then return end
  retry_in = retry_in - seconds
  if retry_in > 0 then return end
  retry_in = retry_interval
  river.connect()
end

function river.leave() network:OnDestroy() end

return river
