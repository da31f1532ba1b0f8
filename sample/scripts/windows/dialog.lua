-- A confirmation dialog. Closing it in any way other than "yes" means no.
local dialog = require("windows.window").new("dialog")
local question, on_yes

function dialog.ask(text, act)
  question, on_yes = text, act
  dialog:open()
end

function dialog.loaded()
  dialog:on_press("no", function() dialog:dismiss() end)
  dialog:on_press("yes", function()
    dialog:dismiss()
    on_yes()
  end)
end

function dialog.show() dialog:write("question", question) end

return dialog
