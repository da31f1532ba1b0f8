namespace Client.Res;

/// <summary>Where a resource is read from.</summary>
public enum LocalResourceStatus
{
    /// <summary>The package.</summary>
    READ_STREAMINGASSETS,
    /// <summary>The writable folder.</summary>
    READ_PERSISTENTDATA,
    /// <summary>The downloaded data database.</summary>
    READ_DATABASE_FROM_NET,
    RESOURCE_NOT_FOUND = 4,
}
