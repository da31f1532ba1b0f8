-- The loading view, in words: each step is a line of the log. The client calls these functions by name.
platform_update_setting = { platform_time_step = 0.05, platform_slider_step = 0.01 }

LoadingModule = {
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
}

local function say(...) print("[loading]", ...) end

-- Told once for each tenth, not for each hundredth.
local told = 0
function SetPlatformProcess(value)
  local tenth = math.floor(value * 10)
  if tenth ~= told then say(tenth * 10 .. "%") end
  told = tenth
end
function ResetPlatformProcessbar() told = 0 end

function OpenPlatformLoadingView() say("open") end
function ClosePlatformLoadingView() say("closed") end

function ShowPlatformTopTips(text) say(text) end
function ShowPlatformUpdateTips(text) say(text) end
function ShowPlatformErrTips(text) if text ~= "" then say("!", text) end end
function ShowPlatformSimpleTipsPanel(text) say(text) end
function ClosePlatformSimpletipsPanel() end

-- Nobody can press a button here: downloads are agreed to, updates of the client itself open its page.
function ShowConfirmUpdateButton(isShow, size)
  if isShow then UpdateRes.Confirm(true) end
end
function ShowPlatformForceUpdateButton(isShow, isForce)
  if isShow and isForce then UpdateRes.ForceUpdate() end
end
function popPlatformUpdateAlertView(isForce)
  if isForce then UpdateRes.ForceUpdate() end
end
