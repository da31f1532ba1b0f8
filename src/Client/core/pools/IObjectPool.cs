namespace Client.Core;

/// <summary>A pool that reuses frequently created objects. An object's key is its hash code.</summary>
public interface IObjectPool
{
    bool Initialize(Type objectType, object?[]? arguments, int minimum, int shrinkPoint);
    object? RentObject();
    void GiveBackObject(int key);
    void Dispose();
}

/// <summary>Implemented by pooled types that reset their state when they are returned.</summary>
public interface IPooledObjSupporter
{
    void Reset();
}
