namespace Client;

/// <summary>Keeps a public member or a nested type away from scripts.</summary>
public class HideFromLua : Scripting.Markers.HideFromLuaAttribute;
