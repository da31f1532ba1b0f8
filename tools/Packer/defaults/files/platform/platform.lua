-- A complete package that does not check for updates.
PlatformTable = { common = { login_mode = 0, skip_update = 1, is_horizontal = 1, sound_path = "sound" } }
