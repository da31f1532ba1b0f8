using ApiList;

// Writes the list of what scripts can call. Run by tools/api in the repository's root.
File.WriteAllText("docs/api.lua", ScriptApi.Write("."));
