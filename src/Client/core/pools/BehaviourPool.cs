using EbonEngine;

namespace Client.Core;

/// <summary>
/// A pool of engine components. Each lives on a scene object of its own, which is active only while the component is rented.
/// </summary>
public class BehaviourPool<T> : ObjectPool<T> where T : Component
{
    GameObject? parent;
    string name = "";

    public bool Initialize(Type componentType, int minimum, int shrinkPoint, GameObject? parent, string name)
    {
        this.parent = parent;
        this.name = name;
        Initialize(componentType, null, minimum, shrinkPoint);
        return true;
    }

    public override T? RentObject()
    {
        while (base.RentObject() is { } rented)
        {
            int key = rented.GetHashCode();
            if (rented != null)
            {
                rented.GameObject.Active = true;
                return rented;
            }
            DestroyOneObject(key); // it was destroyed while idle, for example with its parent
        }
        return null;
    }

    /// <summary>As in the base class, but without a warning for a component that is idle already.</summary>
    public override void GiveBackObject(int key)
    {
        if (!IsIdle(key)) base.GiveBackObject(key);
    }

    protected override void OnReturned(T returned)
    {
        if (returned != null) returned.GameObject.Active = false;
    }

    protected override T? CreateOneObject()
    {
        var holder = new GameObject(name, parent.OrNull()?.Transform);
        var made = holder.Add(ObjectType ?? typeof(T)) as T;
        holder.Active = false;
        if (made is not null) Register(made);
        return made;
    }

    protected override void DestroyOneObject(int key)
    {
        var destroyed = GetObjByKey(key);
        if (destroyed is null) return;
        base.DestroyOneObject(key);
        if (destroyed != null) EngineObject.Destroy(destroyed.GameObject);
        else JLog.LogWarning("BehaviourPool DestroyOneObject error");
    }
}
