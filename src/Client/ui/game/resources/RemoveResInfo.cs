namespace Client.GameUI;

/// <summary>How many scene objects show a resource, and since when nobody does.</summary>
sealed class RemoveResInfo(string name, ResourceType resourceType)
{
    public readonly string name = name;
    public readonly ResourceType resourceType = resourceType;
    public int count;
    /// <summary>Seconds since the start; not before the end of all times while somebody shows it.</summary>
    public float time = float.MaxValue;
}
