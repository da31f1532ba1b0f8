namespace Client.Fx;

/// <summary>How long an effect's template stays. <see cref="UI"/> effects also ignore the particle budget and are never pooled.</summary>
public enum FxWeight { DontDestroyOnLoad, DestroyOnLoad, UI }

/// <summary>Which children of an effect are left out: those ending in "_gj", those ending in "_gj" or "_zj", or none. 3 is the same as 2.</summary>
public enum FxHideStrategy { HideHighLevel, HideMiddleLevel, NotHide, NotPlay }

/// <summary>A template is at <see cref="begin"/> while its textures are being decoded.</summary>
enum EffectDecodeLevel { ignore = -1, begin, end }
