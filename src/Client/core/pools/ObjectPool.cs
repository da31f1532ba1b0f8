namespace Client.Core;

/// <summary>
/// A pool of plain objects. It makes its minimum at once; when more than the shrink point lie idle it destroys idle ones
/// until fewer than half of that are left, but never goes below the minimum in total. Main thread only.
/// </summary>
/// <remarks>Pooled types should report a counter as their hash code: the runtime's own codes can coincide.</remarks>
public class ObjectPool<T> : IObjectPool where T : class
{
    readonly Dictionary<int, T> objects = new(64);
    readonly Stack<int> idle = new(64);
    /// <summary>What the stack holds, so that giving back need not search it.</summary>
    readonly HashSet<int> idleKeys = new(64);

    /// <summary>Null until the first <c>Initialize</c>, which alone sets it.</summary>
    protected Type? ObjectType { get; private set; }
    int minimum = 1;
    bool resets;

    public string PoolTypeName => ObjectType?.Name ?? "";
    public int TotalObjCount => objects.Count;
    public int IdleObjCount => idle.Count;
    public int ShrinkPoint { get; private set; } = 1;

    /// <summary>Works once; later calls change nothing and give false. Objects are made without the arguments.</summary>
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

    /// <summary>An idle object, the last given back first, or else a new one. None when it cannot be made.</summary>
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
        Rest(returned);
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

    /// <summary>Destroys every object, rented ones too. The pool can go on making new ones.</summary>
    public virtual void Dispose()
    {
        foreach (int key in objects.Keys.ToArray()) DestroyOneObject(key);
        objects.Clear();
        idle.Clear();
        idleKeys.Clear();
    }

    public void PrintPoolStatus() =>
        JLog.Log("Object Type:{0} -> (Current:{1} /Idle:{2})", ObjectType, TotalObjCount, IdleObjCount);

    /// <summary>Makes one object that counts as rented.</summary>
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
            // An object that was kicked out while idle left its key on the stack, where it would stand for this one.
            if (!IsIdle(made.GetHashCode()) && Enter(made)) return made;
            JLog.LogWarning("ObjectPool Warning: Created two same hashCode object, this shoudn't be happen!!! type = {0}", ObjectType);
        }
        return null;
    }

    protected virtual void DestroyOneObject(int key)
    {
        if (objects.Remove(key, out var destroyed)) (destroyed as IDisposable)?.Dispose();
    }

    /// <summary>Called for an object that has come back.</summary>
    protected virtual void Rest(T returned) { }

    protected bool Enter(T made) => objects.TryAdd(made.GetHashCode(), made);
    protected bool IsIdle(int key) => idleKeys.Contains(key);

    void PushIdle(int key)
    {
        idle.Push(key);
        idleKeys.Add(key);
    }
}
