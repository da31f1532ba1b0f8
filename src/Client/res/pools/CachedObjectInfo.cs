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
        static CachedObjectInfo() => mPool.Initialize(typeof(CachedObjectInfo), null, 10, 30);

        readonly int id = ++lastId;
        readonly Queue<GameObject> waiting = new();
        readonly HashSet<GameObject> held = [];
        ReleaseCacheHandle? mReleaser;

        public string Key { get; private set; } = "";
        /// <summary>When an object was last taken, or the key was made. Giving back does not count as use.</summary>
        public float LastUseTime { get; private set; }
        public int Count => waiting.Count;

        public static CachedObjectInfo Rent(string key, ReleaseCacheHandle releaser)
        {
            var rented = mPool.RentObject()!;
            (rented.Key, rented.mReleaser, rented.LastUseTime) = (key, releaser, Time.RealNow);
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
                if (oldest == null) continue;   // it ended with its scene
                LastUseTime = Time.RealNow;
                return oldest;
            }
            return null;
        }

        public void Shrink(int count)
        {
            for (; count > 0 && waiting.TryDequeue(out var oldest); count--)
            {
                held.Remove(oldest);
                if (oldest != null) mReleaser!(oldest);
            }
        }

        /// <summary>Lets every object go, and itself.</summary>
        public void Release()
        {
            Shrink(Count);
            mPool.GiveBackObject(id);
        }

        public void Reset() => (Key, mReleaser) = ("", null);
        public override int GetHashCode() => id;
    }
}
