-- Engine settings for debug builds, which read this file instead of engineconfig.lua. The log also goes to the console.
ConfigTable = {
  lua_key_path = KEY_FILE,
  check_md5 = 1,
  log_by_agent_write = 1,
  open_lua_print = 1,
  res_download_timeout_second = 120,
  thread_stack_size = 8192000,

  sdf_baseline_correction = 12,
  sdf_advance_correction = 0.7,
  sdf_space_correction = 2,
  effect_advance_percentage_addition = 1.001,

  EngineModule = {
    http_thread = 6,
    atlas_min_cache = 60,
    atlas_max_cache = 180,
    icon_cache = 5,
    auto_use_bitmap_max_font = 24,
  },
  PrintModule = { out_to_file = 1, out_to_console = 1, error_printer = 1 },
  GameView = { width = 1440, height = 720 },
}
