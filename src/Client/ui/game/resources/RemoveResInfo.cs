namespace Client.GameUI;

/// <summary>The reference count of one resource.</summary>
sealed class RemoveResInfo(string name, ResourceType resourceType)
{
    public readonly string name = name;
    public readonly ResourceType resourceType = resourceType;
    public int count;
    /// <summary>When the count reached zero, in seconds since the start; the largest float while referenced.</summary>
    public float time = float.MaxValue;
}
