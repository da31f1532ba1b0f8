using EbonEngine;

namespace Client.Actor;

/// <summary>A marker that content may put on an object. It has no behaviour.</summary>
public sealed partial class AvatarCheck : ScriptBehaviour;
