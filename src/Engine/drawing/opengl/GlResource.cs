using System.Collections.Concurrent;
using Silk.NET.OpenGL;

namespace EbonEngine;

/// <summary>
/// Handles that belong to an object of the engine. They are deleted at the next present, since whoever drops the object
/// may do so on any thread, the garbage collector's included.
/// </summary>
abstract class GlResource(GlResource.DeletionQueue deletions) : IDisposable
{
    bool dropped;

    ~GlResource() => Dispose();

    /// <summary>The device whose handles these are: another one must make its own.</summary>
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
