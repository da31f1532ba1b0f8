-- The default loading view draws nothing: the window stays empty while the client loads, and progress goes to the log.
platform_update_setting = { platform_time_step = 0, platform_slider_step = 1 }

LoadingModule = {
  request_mobile_config = "Asking for updates",
  first_enter_game = "The first start takes a little longer",
  enter_game = "Entering the game",
}
LoadingModule_en = LoadingModule

local function nothing() end
for name in ([[
  OpenPlatformLoadingView ClosePlatformLoadingView SetPlatformProcess ResetPlatformProcessbar ShowPlatformUpdateTips
  ClosePlatformSimpletipsPanel ShowPlatformForceUpdateButton popPlatformUpdateAlertView
]]):gmatch "%a+" do
  _G[name] = nothing
end

local function tell(text) print("[loading]", text) end
ShowPlatformTopTips, ShowPlatformErrTips, ShowPlatformSimpleTipsPanel = tell, tell, tell

-- There is no button, so every download is confirmed.
function ShowConfirmUpdateButton(isShow)
  if isShow then UpdateRes.Confirm(true) end
end
