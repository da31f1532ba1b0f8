using System.Collections.Concurrent;
using Silk.NET.OpenGL;

namespace EbonEngine;

/// <summary>
/// The OpenGL handles of an engine object. Deletion is deferred to the next present, because the object may be released on any
/// thread, including the finalizer thread.
/// </summary>
abstract class GlResource(GlResource.DeletionQueue deletions) : IDisposable
{
    bool dropped;

    ~GlResource() => Dispose();

    /// <summary>Whether the handles are alive and belong to this device. Another device must create its own.</summary>
    public bool BelongsTo(DeletionQueue queue) => ReferenceEquals(deletions, queue) && !dropped;

    public void Dispose()
    {
        if (dropped) return;
        dropped = true;
        GC.SuppressFinalize(this);
        deletions.Add(this);
    }

    protected abstract void Delete(GL gl);

    public sealed class DeletionQueue
    {
        readonly ConcurrentQueue<GlResource> waiting = new();
        public void Add(GlResource resource) => waiting.Enqueue(resource);
        public void DeleteAll(GL gl) { while (waiting.TryDequeue(out var resource)) resource.Delete(gl); }
    }
}
