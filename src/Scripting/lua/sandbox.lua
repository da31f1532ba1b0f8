-- A sandbox for untrusted Lua text. It can compute and fill tables, but cannot reach scripts, files or string methods. It is
-- aborted when it exceeds the step, time or memory limit.
local load, pcall, error, sethook, gethook, off = load, pcall, error, debug.sethook, debug.gethook, jit.off
local collectgarbage, texts = collectgarbage, getmetatable("")
local clock = os.clock
local most_steps, most_seconds, most_kilobytes = 100000, 1, 16 * 1024
-- Limits are checked only between steps, and one step can concatenate some 200 strings. So both the source length and the
-- allocation of a single step are limited.
local most_kilobytes_at_once = 256
local harmless = { tonumber = tonumber, tostring = tostring, type = type, pairs = pairs, ipairs = ipairs, next = next }

-- Returns the globals that the text has set, or nil and the error.
local function run(text, name)
  if #text > most_kilobytes_at_once * 1024 then return nil, "it is too long" end
  local globals = {}
  for key, value in harmless.pairs(harmless) do globals[key] = value end
  local chunk, mistake = load(text, name, "t", globals)
  if not chunk then return nil, mistake end

  off(chunk, true) -- JIT-compiled code would skip the step hook
  local was_collecting = collectgarbage("isrunning")
  collectgarbage("stop") -- freed garbage would hide what the text allocates
  local steps, deadline, memory_at_start = 0, clock() + most_seconds, collectgarbage("count")
  local memory_before_step = memory_at_start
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
    if steps % 64 == 0 and clock() > deadline then stop("it takes too much time") end
    local memory = collectgarbage("count")
    if memory - memory_at_start > most_kilobytes or memory - memory_before_step > most_kilobytes_at_once then stop("it takes too much memory") end
    memory_before_step = memory
  end, "", 1)
  local done, failure = pcall(chunk)
  sethook(hook, mask, count)
  texts.__index = methods
  if was_collecting then collectgarbage("restart") end
  if done then return globals end
  return nil, harmless.tostring(failure)
end

return { run = run }
