-- The package's platform settings and update server. A switch is on at 1.
PlatformTable = {
  common = {
    login_mode = 0,
    ditch_name = "sample",
    sdk_version = "1.0.0",
    skip_update = 1,          -- the package is complete; to check for updates, replace this line with the next
    -- config_url = "http://127.0.0.1:8080/config", config_url2 = "http://127.0.0.1:8080/config",
    is_horizontal = 1,
    res_config_ver = 2,
    sound_path = "sound",
    river_server = "127.0.0.1:7100", -- the game server; without it the game is single-player
  },
}
