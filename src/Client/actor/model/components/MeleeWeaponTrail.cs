using EbonEngine;

namespace Client.Actor;

/// <summary>A marker that object templates may carry. The trail that is drawn is <see cref="WeaponTrail"/>.</summary>
sealed partial class MeleeWeaponTrail : ScriptBehaviour;
