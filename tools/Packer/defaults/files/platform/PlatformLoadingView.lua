-- The loading view: what the player sees while the client updates and loads the game. The client calls these functions by name before
-- the game's scripts are loaded, so only the classes that it registers first are available.
platform_update_setting = {
  platform_time_step = 0.01, -- seconds between two steps of the bar
  platform_slider_step = 0.03,
  closes_with_first_window = true, -- a game that sets this to false closes the view itself, with UILoadPanel.Instance:Destroy()
}

LoadingModule_zh = {
  request_mobile_config = "正在发送更新请求",
  first_enter_game = "如果您是第一次打开游戏,请耐心等待加载",
  enter_game = "进入游戏中..",
  resource_check = "正在检查资源",
  downing_files = "正在下载最新文件",
  confirm_update_tips = "你当前未使用Wifi，是否使用手机流量下载资源?",
  downloading_tips1 = "已下载",
  downloading_tips2 = "M/",
  downloading_tips3 = "M, 下载速度:",
  downloading_tips4 = "KB/s",
  download_finnish_percent = "0.6",
  extracting_file = "正在解压文件",
  error_code = "错误码",
}

LoadingModule_en = {
  request_mobile_config = "Asking for updates",
  first_enter_game = "The first start takes a little longer",
  enter_game = "Entering the game..",
  resource_check = "Checking the files",
  downing_files = "Downloading the latest files",
  confirm_update_tips = "You are not on Wi-Fi. Download over mobile data?",
  downloading_tips1 = "Downloaded ",
  downloading_tips2 = "M/",
  downloading_tips3 = "M, speed: ",
  downloading_tips4 = "KB/s",
  download_finnish_percent = "0.6",
  extracting_file = "Unpacking",
  error_code = "Error",
  file_release_error = "The game's files could not be unpacked",
  request_config_error = "The server does not answer. Please check your connection",
  force_update = "This version is too old. Please get the new one",
  file_download_error = "A file could not be downloaded",
  file_download_timeout = "A download took too long",
  file_md5_not_match = "A file arrived damaged",
  extract_error = "An archive could not be unpacked",
  platform_error = "The game's configuration is damaged",
  wifi_error = "There is no network",
  no_space_error = "There is not enough room on the disk",
  sd_card_unmount = "The storage card cannot be read",
  cancel_update_error = "You have cancelled the update",
  server_updating = "The server is being updated. Please try again soon",
  config_paramter_error = "The server has refused the request",
  diff_file_error = "The list of new files could not be made",
}
LoadingModule = LoadingModule_en -- the fallback for other languages; the client has Chinese error texts built in

-- The view's own texts.
local words = {
  en = { yes = "Yes", no = "No", new_client = "Get the new version", question = "There is a new version of the game. Get it?", retry = "Try again" },
  zh = { yes = "好的", no = "不用", new_client = "前往更新", question = "游戏有新版本，是否前往更新？", retry = "重试" },
}
local function word(name) return (words[YDevice.GetInstance():getLocalLanguage()] or words.en)[name] end

local left, length = -360, 720 -- of the track
local view, parts
local is_client_offered -- true until the player accepts or declines a new client, then false until the game ends

function OpenPlatformLoadingView()
  view = UpdateRes.LoadGameObject("LoadingView")
  if not view then return end
  view.Transform:SetParent(UpdateRes.root.Transform, false)
  local backdrop = view.Transform:Find("Backdrop")
  if backdrop then UpdateRes.AddWidgetCollider(backdrop.GameObject) end -- no touch reaches the game behind it
  parts = {}
  for _, name in ipairs { "Filling", "Marker", "Status", "Details", "Yes", "No" } do parts[name] = view.Transform:Find(name).GameObject end
  SetPlatformProcess(0)
end

function ClosePlatformLoadingView()
  if view then view:Destroy() end
  view, parts = nil, nil
  if not is_client_offered then return end
  is_client_offered = false
  popPlatformUpdateAlertView(false)
end

function SetPlatformProcess(value)
  if not view then return end
  parts.Filling:Get("UITexture").width = math.max(8, length * value)
  UpdateRes.SetTransformLocalPos(parts.Marker.Transform, left + length * value, -232, 0)
end
function ResetPlatformProcessbar() SetPlatformProcess(0) end

local function say(place, text)
  if view then parts[place]:Get("UILabel").text = text end
end
function ShowPlatformTopTips(text) say("Status", text) end
function ShowPlatformUpdateTips(text) say("Details", text) end
function ShowPlatformSimpleTipsPanel(text) say("Details", text) end
function ClosePlatformSimpletipsPanel() say("Details", "") end

-- A press runs the button's action once and hides both buttons.
local function offer(name, text, pressed)
  local button = parts[name]
  button.Active = pressed ~= nil
  local aside = parts.Yes.Active and parts.No.Active and 140 or 0 -- a single button is in the middle
  UpdateRes.SetTransformLocalPos(parts.Yes.Transform, -aside, -140, 0)
  UpdateRes.SetTransformLocalPos(parts.No.Transform, aside, -140, 0)
  if not pressed then return end
  button.Transform:Find("Text").GameObject:Get("UILabel").text = text
  UpdateRes.AddWidgetCollider(button)
  UIEventListener.Get(button).on_click = function()
    offer("Yes")
    offer("No")
    pressed()
  end
end

local retry_button -- "Yes", or "No" when "Yes" downloads a new client
local function offer_retry(is_offered)
  if retry_button then offer(retry_button) end
  retry_button = is_offered and (parts.Yes.Active and "No" or "Yes") or nil
  if retry_button then offer(retry_button, word "retry", UpdateRes.RestartResUpdate) end
end

-- An empty text clears the error: the update has restarted.
function ShowPlatformErrTips(text)
  say("Details", "")
  say("Status", text)
  if view then offer_retry(text ~= "") end
end

function ShowConfirmUpdateButton(isShow, size)
  if not view then return UpdateRes.Confirm(true) end
  if not isShow then offer("Yes") offer("No") return end
  say("Details", string.format("%.1f MB", size / 1048576))
  offer("Yes", word "yes", function() UpdateRes.Confirm(true) end)
  offer("No", word "no", function()
    UpdateRes.Confirm(false)
    offer_retry(true)
  end)
end

function ShowPlatformForceUpdateButton(isShow, isForce)
  if view then offer("Yes", word "new_client", isShow and UpdateRes.ForceUpdate or nil) end
end

-- The host's dialog stops the client until it is answered, so an update does not ask in it before the view closes.
function popPlatformUpdateAlertView(isForce)
  if not view then return UpdateRes.popUpdateAlertView(word "new_client", word "question", word "yes", word "no") end
  is_client_offered = not isForce and is_client_offered ~= false
  offer("Yes", word "new_client", function() is_client_offered = false UpdateRes.ForceUpdate() end)
  offer("No", word "no", not isForce and function() is_client_offered = false end or nil)
end
