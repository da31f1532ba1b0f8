namespace Client.Toolkit;

// Buffer allocation. With pooling on, each buffer returns to the pool for its length.
partial class BetterList<T>
{
    /// <summary>A pooled buffer: either in use by one list or idle.</summary>
    internal sealed class BufferInfo
    {
        public required T[] buff;
        public int size;
        /// <summary>When it was returned, in seconds.</summary>
        public float tm;
    }

    /// <summary>The idle buffers of one length, the newest last.</summary>
    internal sealed class BufferPair
    {
        public int size;
        public readonly List<BufferInfo> emptyList = [];

        public BufferInfo Get()
        {
            if (emptyList.Count == 0) return new BufferInfo { buff = new T[size], size = size };
            var last = emptyList[^1];
            emptyList.RemoveAt(emptyList.Count - 1);
            return last;
        }

        /// <summary>Frees expired buffers, a few per call.</summary>
        public void Age(float now)
        {
            int budget = emptyList.Count < 30 ? 1 : 10;
            for (int i = emptyList.Count - 1; i >= 0 && budget > 0; i--)
            {
                if (now - emptyList[i].tm <= timeOut) continue;
                emptyList.RemoveAt(i);
                budget--;
            }
        }
    }

    // Each element type has its own pool.
    internal static readonly Dictionary<int, BufferPair> sPool = [];
    internal static bool UsePool;
    /// <summary>Seconds for which an idle buffer is kept.</summary>
    internal static float timeOut = 3;

    internal static void AgePools()
    {
        float now = Now;
        foreach (var pair in sPool.Values) pair.Age(now);
    }

    internal static BufferInfo GetBufferFromPool(int size) => PairOf(size).Get();

    internal static void Push(BufferInfo? info)
    {
        if (info is null) return;
        info.tm = Now;
        PairOf(info.size).emptyList.Add(info);
    }

    static float Now => EbonEngine.Time.UnscaledNow;

    static BufferPair PairOf(int size)
    {
        if (!sPool.TryGetValue(size, out var pair)) sPool[size] = pair = new BufferPair { size = size };
        return pair;
    }

    /// <summary>A long list grows by a quarter of its capacity, so that filling it is not quadratic.</summary>
    internal void AllocateMore() => Move(Capacity + (Capacity < MinimumBufferSize ? step : Capacity / 4 / step * step), Capacity);

    /// <summary>Reserves capacity for this many elements.</summary>
    internal void AllocateMoreWithSize(int n)
    {
        int wanted = UsePool ? GetMinSize(n) : Capacity;
        if (!UsePool)
        {
            if (wanted < step) wanted = step;
            if (wanted <= n) wanted += (n - wanted) / step * step + step;
        }
        if (buffer is null || wanted > Capacity) Move(wanted, Capacity);
    }

    /// <summary>Rounds up to a multiple of the step.</summary>
    internal int GetMinSize(int n) => n <= step ? step : (n + step - 1) / step * step;

    /// <summary>For a few large lists: grows to a power of two and bypasses the pool.</summary>
    internal void MakeLargerThan(int n)
    {
        int target = Math.Max(Math.Max(size, MinimumBufferSize), n);
        if (Capacity >= target) return;
        var larger = new T[System.Numerics.BitOperations.RoundUpToPowerOf2((uint)target)];
        Used.CopyTo(larger);
        ReturnBuffer();
        buffer = larger;
    }

    /// <summary>Drops everything beyond <see cref="size"/>.</summary>
    internal void Trim()
    {
        if (size <= 0)
        {
            ReturnBuffer();
            buffer = null;
        }
        else if (size < Capacity)
        {
            if (UIHelper.betterListTrimNeverDown) Array.Clear(buffer!, size, Capacity - size);
            else Move(size, size);
        }
    }

    internal void Release()
    {
        size = 0;
        Destroy();
    }

    /// <summary>Releases the buffer; the caller resets the size.</summary>
    internal void Destroy()
    {
        ReturnBuffer();
        buffer = null;
    }

    void Move(int capacity, int kept)
    {
        var old = buffer;
        var oldInfo = currentBufferInfo;
        Adopt(capacity);
        old.AsSpan(0, kept).CopyTo(buffer);
        if (UsePool) Push(oldInfo);
    }

    void Adopt(int capacity)
    {
        currentBufferInfo = UsePool ? GetBufferFromPool(capacity) : null;
        buffer = currentBufferInfo?.buff ?? new T[capacity];
    }

    void ReturnBuffer()
    {
        if (UsePool) Push(currentBufferInfo);
        currentBufferInfo = null;
    }
}
