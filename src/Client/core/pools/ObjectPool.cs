namespace Client.Core;

/// <summary>
/// A pool of plain objects, pre-filled to its minimum size. When the idle count exceeds the shrink point, idle objects are
/// destroyed until fewer than half that many remain, or the total reaches the minimum. Main thread only.
/// </summary>
/// <remarks>Pooled types should return a unique counter as their hash code, because default hash codes can collide.</remarks>
public class ObjectPool<T> : IObjectPool where T : class
{
    readonly Dictionary<int, T> objects = new(64);
    readonly Stack<int> idle = new(64);
    /// <summary>The same keys as the stack, for constant-time lookup.</summary>
    readonly HashSet<int> idleKeys = new(64);

    /// <summary>Set by the first <c>Initialize</c>; null before that.</summary>
    protected Type? ObjectType { get; private set; }
    int minimum = 1;
    bool resets;

    public string PoolTypeName => ObjectType?.Name ?? "";
    public int TotalObjCount => objects.Count;
    public int IdleObjCount => idle.Count;
    public int ShrinkPoint { get; private set; } = 1;

    /// <summary>Later calls change nothing and return false. <paramref name="arguments"/> is ignored.</summary>
    public bool Initialize(Type objectType, object?[]? arguments, int minimum, int shrinkPoint)
    {
        if (ObjectType is not null) return false;
        ObjectType = objectType;
        this.minimum = Math.Max(minimum, 1);
        ShrinkPoint = Math.Max(shrinkPoint, 1);
        resets = typeof(IPooledObjSupporter).IsAssignableFrom(objectType);
        for (int i = 0; i < this.minimum; i++)
            if (CreateOneObject() is { } made) PushIdle(made.GetHashCode());
        return true;
    }

    /// <summary>The most recently returned idle object, or else a new one. Null if creation fails.</summary>
    public virtual T? RentObject()
    {
        while (idle.TryPop(out int key))
        {
            idleKeys.Remove(key);
            if (objects.TryGetValue(key, out var found)) return found;
        }
        return CreateOneObject();
    }

    object? IObjectPool.RentObject() => RentObject();

    /// <summary>Makes the object of that key idle again. An unknown key is ignored.</summary>
    public virtual void GiveBackObject(int key)
    {
        if (IsIdle(key))
        {
            JLog.LogWarning("ObjectPool GiveBackObject failed, check object had been destroyed multiply times or not. key={0}, type={1}", key, ObjectType);
            return;
        }
        if (!objects.TryGetValue(key, out var returned)) return;
        PushIdle(key);
        if (resets) ((IPooledObjSupporter)returned).Reset();
        OnReturned(returned);
        if (CanShrink()) Shrink();
    }

    public T? GetObjByKey(int key) => objects.GetValueOrDefault(key);
    public void KickOutObjectFromPool(int key) => DestroyOneObject(key);
    public bool CanShrink() => IdleObjCount > ShrinkPoint;

    public void Shrink()
    {
        int half = ShrinkPoint / 2;
        while (idle.TryPop(out int key))
        {
            idleKeys.Remove(key);
            DestroyOneObject(key);
            if (IdleObjCount < half || TotalObjCount <= minimum) return;
        }
    }

    /// <summary>Destroys every object, including rented ones. The pool remains usable.</summary>
    public virtual void Dispose()
    {
        foreach (int key in objects.Keys.ToArray()) DestroyOneObject(key);
        objects.Clear();
        idle.Clear();
        idleKeys.Clear();
    }

    public void PrintPoolStatus() =>
        JLog.Log("Object Type:{0} -> (Current:{1} /Idle:{2})", ObjectType, TotalObjCount, IdleObjCount);

    /// <summary>Creates one object, in the rented state.</summary>
    protected virtual T? CreateOneObject()
    {
        for (int tries = 0; tries < 10; tries++)
        {
            T made;
            try
            {
                made = (T)Activator.CreateInstance(ObjectType!)!;
            }
            catch (Exception e)
            {
                PrintPoolStatus();
                JLog.LogWarning("ObjectPool: {0} create instance failed!!!!!, ex = {1}", ObjectType, e);
                return null;
            }
            // An object removed while idle leaves its key on the stack; a new object must not reuse that key.
            if (!IsIdle(made.GetHashCode()) && Register(made)) return made;
            JLog.LogWarning("ObjectPool Warning: Created two same hashCode object, this shoudn't be happen!!! type = {0}", ObjectType);
        }
        return null;
    }

    protected virtual void DestroyOneObject(int key)
    {
        if (objects.Remove(key, out var destroyed)) (destroyed as IDisposable)?.Dispose();
    }

    /// <summary>Called when an object is returned to the pool.</summary>
    protected virtual void OnReturned(T returned) { }

    protected bool Register(T made) => objects.TryAdd(made.GetHashCode(), made);
    protected bool IsIdle(int key) => idleKeys.Contains(key);

    void PushIdle(int key)
    {
        idle.Push(key);
        idleKeys.Add(key);
    }
}
