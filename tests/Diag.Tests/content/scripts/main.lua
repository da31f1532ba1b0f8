function start()
  stats = StatHelper.Instance
  started = true
end

function update() if everyFrame then everyFrame() end end
function OnWindowLoadCallback() end
function OnWindowDisplay() displayed = true end
function OnWindowClose() displayed = false end
