/*
 * Tests ObjectPool and its component counterpart BehaviourPool through renting, returning,
 * removing and shrinking. A pool knows its objects by their hash codes, so Pooled lets a test
 * choose the key of each new object and counts how many are alive. IdleObjCount covers the objects
 * ready for rent, TotalObjCount also those rented out.
 */
using Client.Core;
using EbonEngine;

namespace Core.Tests;

public sealed class PoolTests : IDisposable
{
    readonly Installation client = new();
    public void Dispose() => client.Dispose();

    sealed class Pooled : IPooledObjSupporter, IDisposable
    {
        public static int Made, Alive;
        /// <summary>
        /// Runs in each construction; tests replace it to force duplicate keys or a failing
        /// constructor.
        /// </summary>
        public static Func<int> NextKey = () => ++Made;
        readonly int key = NextKey();
        public bool Used;
        public Pooled() => Alive++;
        public override int GetHashCode() => key;
        public void Reset() => Used = false;
        public void Dispose() => Alive--;
    }

    static ObjectPool<Pooled> Pool(int minimum, int shrinkPoint)
    {
        // The counters and the key source are static, so they are reset before Initialize creates
        // the minimum number of objects.
        Pooled.Made = Pooled.Alive = 0;
        Pooled.NextKey = static () => ++Pooled.Made;
        var pool = new ObjectPool<Pooled>();
        Assert.True(pool.Initialize(typeof(Pooled), null, minimum, shrinkPoint));
        // A second Initialize is refused and must leave the first limits in force.
        Assert.False(pool.Initialize(typeof(Pooled), null, 100, 100));
        return pool;
    }

    [Fact]
    public void A_returned_object_is_reset_and_rented_first()
    {
        var pool = Pool(3, 10);
        var rented = pool.RentObject()!;
        rented.Used = true;
        int key = rented.GetHashCode();
        pool.GiveBackObject(key);
        // The object is idle already, so this return only logs an error and the idle count stays
        // 3.
        pool.GiveBackObject(key);
        Assert.StartsWith($"ObjectPool GiveBackObject failed, check object had been destroyed multiply times or not. key={key}", client.LogLines[^1]);
        Assert.Equal((3, 3), (pool.TotalObjCount, pool.IdleObjCount));
        Assert.Same(rented, pool.RentObject());
        Assert.False(rented.Used);
    }

    /// <summary>
    /// In the first row the total falls to 25, of which one is still rented, leaving 24 idle. A
    /// minimum of 30 stops the shrinking at 30. In the last row only the rented object remains.
    /// </summary>
    [Theory]
    [InlineData(10, 50, 51, 24, 25), InlineData(30, 50, 51, 29, 30), InlineData(0, 0, 2, 0, 1)]
    public void A_pool_with_too_many_idle_objects_shrinks_to_half_but_keeps_its_minimum(int minimum, int shrinkPoint, int back, int idle, int total)
    {
        var pool = Pool(minimum, shrinkPoint);
        pool.RentObject(); // and kept
        // ToArray rents all objects before the first return; a lazy sequence would rent and return
        // one at a time and never exceed the shrink point.
        foreach (var rented in Enumerable.Range(0, back).Select(_ => pool.RentObject()!).ToArray()) pool.GiveBackObject(rented.GetHashCode());
        Assert.Equal((idle, total, total), (pool.IdleObjCount, pool.TotalObjCount, Pooled.Alive));
    }

    [Fact]
    public void A_removed_object_is_not_rented_or_returned_or_confused_with_another_of_its_key()
    {
        var pool = Pool(1, 10);
        var removed = pool.GetObjByKey(1);
        pool.KickOutObjectFromPool(1);
        var keys = new Queue<int>([1, 2, 3]);
        // The pool is empty now, so the next rent constructs an object, which gets the removed
        // one's key 1.
        Pooled.NextKey = keys.Dequeue;
        var rented = pool.RentObject()!;
        Assert.Equal(1, rented.GetHashCode());
        Assert.NotSame(removed, rented);
        // This time the object is rented when removed, so its later return must not bring it back.
        pool.KickOutObjectFromPool(1);
        pool.GiveBackObject(1);
        Assert.Equal((0, 0), (pool.IdleObjCount, pool.TotalObjCount));
    }

    [Fact]
    public void Two_objects_with_the_same_key_never_share_a_pool()
    {
        var pool = Pool(1, 10);
        pool.RentObject();
        // Key 1 belongs to the rented object, so the pool discards two new objects and accepts the
        // third, with key 2.
        var keys = new Queue<int>([1, 1, 2]);
        Pooled.NextKey = keys.Dequeue;
        Assert.Equal(2, pool.RentObject()!.GetHashCode());
        Pooled.NextKey = static () => throw new InvalidOperationException("no more");
        // A throwing constructor gives null instead of an exception.
        Assert.Null(pool.RentObject());
        pool.Dispose();
        Assert.Equal((0, 0), (pool.TotalObjCount, pool.IdleObjCount));
    }

    [Fact]
    public void Each_idle_component_is_on_its_own_inactive_object()
    {
        var parent = new GameObject("loaders");
        var pool = new BehaviourPool<Camera>();
        pool.Initialize(typeof(Camera), 1, 1, parent, "loader");
        pool.Initialize(typeof(Light), 1, 1, parent, "loader"); // only parent and name may change
        Assert.False(Assert.Single(parent.Transform.Children).GameObject.Active);
        var rented = pool.RentObject()!;
        Assert.True(rented.GameObject is { Active: true, Name: "loader" } && rented.Transform.Parent == parent.Transform);
        var second = pool.RentObject()!;
        pool.GiveBackObject(rented.GetHashCode());
        Assert.False(rented.GameObject.Active);
        // One object is idle already, so this return exceeds the shrink point of 1 and the
        // component's object is destroyed, which takes effect with the next step.
        pool.GiveBackObject(second.GetHashCode());
        client.Stage.Step();
        Assert.Single(parent.Transform.Children);
        // The variable still holds a reference; the engine's own == operator reports the destroyed
        // component as null.
        Assert.True(second == null);
    }

    [Fact]
    public void A_component_destroyed_while_idle_is_not_rented()
    {
        var pool = new BehaviourPool<Camera>();
        pool.Initialize(typeof(Camera), 2, 10, null, "loader");
        var lost = pool.RentObject()!;
        pool.GiveBackObject(lost.GetHashCode());
        // Destroys the object behind the pool's back, so its idle entry is stale. The next rent
        // skips it and also takes it off the total.
        EngineObject.DestroyNow(lost.GameObject);
        Assert.True(pool.RentObject()!.GameObject.Active);
        Assert.Equal((1, 0), (pool.TotalObjCount, pool.IdleObjCount));
    }
}
