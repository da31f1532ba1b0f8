-- Runs text that comes from outside. It can compute and fill tables, and reaches nothing else: no script, no file, no
-- method of a text. It ends when it takes too many steps or too much memory.
local load, pcall, error, sethook, gethook, off = load, pcall, error, debug.sethook, debug.gethook, jit.off
local collectgarbage, texts = collectgarbage, getmetatable("")
local most_steps, most_memory = 100000, 16 * 1024
local harmless = { tonumber = tonumber, tostring = tostring, type = type, pairs = pairs, ipairs = ipairs, next = next }

-- The globals that the text has set, or nothing and the error.
local function run(text, name)
  local globals = {}
  for key, value in harmless.pairs(harmless) do globals[key] = value end
  local chunk, mistake = load(text, name, "t", globals)
  if not chunk then return nil, mistake end

  off(chunk, true) -- compiled code counts no steps
  local steps, memory = 0, collectgarbage("count")
  local hook, mask, count = gethook()
  local methods = texts.__index
  texts.__index = nil
  local function stop(cause)
    sethook() -- or the next step of this function here would be stopped, too
    error(cause, 0)
  end
  sethook(function()
    steps = steps + 1
    if steps > most_steps then stop("it takes too many steps") end
    if collectgarbage("count") - memory > most_memory then stop("it takes too much memory") end
  end, "", 1)
  local done, failure = pcall(chunk)
  sethook(hook, mask, count)
  texts.__index = methods
  if done then return globals end
  return nil, harmless.tostring(failure)
end

return { run = run }
