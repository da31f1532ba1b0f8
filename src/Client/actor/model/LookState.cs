namespace Client.Actor;

/// <summary>What a model shows at present.</summary>
enum LookState
{
    /// <summary>Nothing yet. A stand-in that is to be replaced may still be there.</summary>
    None,
    /// <summary>The stand-in that the script asked for.</summary>
    AskedDummy,
    /// <summary>The stand-in for missing files. The real look follows when they are there.</summary>
    MissingDummy,
    Real,
    /// <summary>The real look, while a change of parts loads.</summary>
    Changing,
}
