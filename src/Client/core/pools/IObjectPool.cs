namespace Client.Core;

/// <summary>Keeps objects that are made and dropped often, and hands them out again. Each is known by its hash code.</summary>
public interface IObjectPool
{
    bool Initialize(Type objectType, object?[]? arguments, int minimum, int shrinkPoint);
    object? RentObject();
    void GiveBackObject(int key);
    void Dispose();
}

/// <summary>Pooled types that want to be cleaned when they come back.</summary>
public interface IPooledObjSupporter
{
    void Reset();
}
