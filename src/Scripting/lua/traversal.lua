-- Keeps loops over "pairs", "next" and "table.foreach" out of the JIT compiler. When it gives up on such a loop while the loop runs, some
-- versions of the library repeat one entry of the table for ever. It compiles no loop that calls a function which it must not compile.
local next, type, error = next, type, error

local function interpreted_next(entries, key) return next(entries, key) end
jit.off(interpreted_next)
jit.off(table.foreach)

_G.next = interpreted_next

function pairs(entries)
  if type(entries) ~= "table" then error("bad argument #1 to 'pairs' (table expected, got " .. type(entries) .. ")", 2) end
  return interpreted_next, entries, nil
end

return _G
