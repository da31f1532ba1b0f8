using Client.Core;
using EbonEngine;

namespace Client.Res;

sealed partial class GameObjectPool
{
    /// <summary>The objects of one key, the oldest first.</summary>
    internal sealed class CachedObjectInfo : IPooledObjSupporter
    {
        static readonly ObjectPool<CachedObjectInfo> mPool = new();
        static int lastId;
        static CachedObjectInfo() => mPool.Initialize(typeof(CachedObjectInfo), arguments: null, minimum: 10, shrinkPoint: 30);

        readonly int id = ++lastId;
        readonly Queue<GameObject> waiting = new();
        readonly HashSet<GameObject> held = [];

        public string Key { get; private set; } = "";
        /// <summary>When an object was last taken, or the key was added. Returning an object does not count.</summary>
        public float LastUseTime { get; private set; }
        /// <summary>Includes those that were destroyed with their scene, until they are taken or evicted.</summary>
        public int Count => waiting.Count;
        public IEnumerable<GameObject> Objects => waiting;

        public static CachedObjectInfo Rent(string key)
        {
            var rented = mPool.RentObject()!;
            rented.Key = key;
            rented.LastUseTime = Time.RealNow;
            return rented;
        }

        public bool Contains(GameObject target) => held.Contains(target);

        public void Add(GameObject added)
        {
            held.Add(added);
            waiting.Enqueue(added);
        }

        public GameObject? Take()
        {
            while (waiting.TryDequeue(out var oldest))
            {
                held.Remove(oldest);
                if (oldest == null) continue;   // destroyed with its scene
                LastUseTime = Time.RealNow;
                return oldest;
            }
            return null;
        }

        /// <summary>Moves the oldest objects to the eviction queue.</summary>
        public void Shrink(int count, Queue<GameObject> evicted)
        {
            for (; count > 0 && waiting.TryDequeue(out var oldest); count--)
            {
                held.Remove(oldest);
                if (oldest != null) evicted.Enqueue(oldest);
            }
        }

        /// <summary>Evicts every object, and returns this entry to its own pool.</summary>
        public void Release(Queue<GameObject> evicted)
        {
            Shrink(Count, evicted);
            mPool.GiveBackObject(id);
        }

        public void Reset() => Key = "";
        /// <summary>The key of this entry in <see cref="mPool"/>.</summary>
        public override int GetHashCode() => id;
    }
}
