namespace Client.Actor;

/// <summary>What a model shows. From <see cref="Real"/> on it has its real object.</summary>
enum LookState
{
    /// <summary>Nothing yet, or a stand-in that the real look is to replace.</summary>
    None,
    /// <summary>The stand-in that the script asked for.</summary>
    AskedDummy,
    /// <summary>The stand-in for missing files. The real look follows when they are there.</summary>
    MissingDummy,
    Real,
    /// <summary>The real look, while a change of parts loads.</summary>
    Changing,
}
