using System.Numerics;
using System.Runtime.InteropServices;

namespace EbonEngine;

/// <summary>
/// Culls, sorts and batches the renderers for one camera. The order is sorting order, render queue, then material for opaque
/// objects, and distance (back to front) or an explicit order for transparent ones. Ties keep creation order. Adjacent items with
/// the same state become one draw call. Hot: bench/DrawingBench watches it with 10,000 moving quads.
/// </summary>
sealed class DrawList
{
    /// <summary>Queues above this one are drawn from back to front.</summary>
    public const int LastOpaqueQueue = 2500;
    /// <summary>The ground of 2D maps has the transparent queues up to this one.</summary>
    const int LastGroundQueue = 2606;
    /// <summary>Set in the rank of transparent items with an explicit order, so that they sort after those ranked by distance.</summary>
    const uint LastHalf = 1u << 31;
    static readonly PropertyId cutoffId = "_Cutoff", colorId = "_Color", opacityId = "_Opacity";

    struct Item
    {
        public Renderer Renderer;
        public Mesh Mesh;
        public Material Material;
        public PropertySet? Overrides;
        public int SubMesh;
    }

    (Renderer Renderer, float Distance)[] visible = [];
    Item[] items = [];
    ulong[] keys = [], spareKeys = [];
    int[] order = [], spareOrder = [];
    DrawCall[] calls = [];
    Matrix4x4[] matrices = [];
    DrawDetail[] details = [];
    /// <summary>The values of projections on transparent receivers.</summary>
    readonly List<PropertySet> fadedValues = [];
    int visibleCount, itemCount, callCount, matrixCount, detailCount, fadedCount;
    readonly QuadBatch quads = new();

    public ReadOnlySpan<DrawCall> Calls => calls.AsSpan(0, callCount);
    public ReadOnlySpan<Matrix4x4> Matrices => matrices.AsSpan(0, matrixCount);
    public ReadOnlySpan<DrawDetail> Details => details.AsSpan(0, detailCount);

    /// <summary>Culls the renderers and calls <c>OnWillRender</c> on the visible ones.</summary>
    public void Collect(Camera camera)
    {
        var cameras = Engine.Current.Cameras;
        var renderers = cameras.Renderers;
        visibleCount = 0;

        var view = camera.View;
        int mask = camera.ShownLayers;
        var distanceEye = (camera.DistancesFrom ?? camera).Viewpoint;
        var distances = distanceEye.LayerDistances.AsSpan();
        var distanceView = distanceEye.View;
        var frustum = new Frustum(view * camera.Projection);
        bool anyHandler = false;
        int frame = Time.Frame;
        // Reading the bounds may rebuild a mesh and change the list.
        for (int i = 0; i < renderers.Count; i++)
        {
            var renderer = renderers[i];
            int layer = renderer.GameObject.Layer;
            if ((mask & 1 << layer) == 0) continue;
            var bounds = renderer.Bounds;
            if (!frustum.Sees(bounds)) continue;
            float distance = Ahead(bounds.Center, view);
            if (layer < distances.Length && distances[layer] > 0 && bounds.Transform(distanceView).Min.Z > distances[layer]) continue;
            if (visibleCount == visible.Length) Array.Resize(ref visible, Math.Max(64, visibleCount * 2));
            visible[visibleCount++] = (renderer, distance);
            var handled = renderer.GameObject.HandledCalls;
            if (renderer.SeenFrame != frame && (handled & EbonEngine.Calls.Visible) != 0) cameras.Seen.Add(renderer);
            renderer.SeenFrame = frame;
            anyHandler |= (handled & EbonEngine.Calls.WillRender) != 0;
        }
        if (!anyHandler) return;
        for (int i = 0; i < visibleCount; i++) visible[i].Renderer.GameObject.Notify(EbonEngine.Calls.WillRender);
    }

    /// <summary>Reads meshes and materials only now, since scripts may have changed them.</summary>
    public void SortAndMerge(Camera camera)
    {
        itemCount = callCount = matrixCount = detailCount = fadedCount = 0;
        int mask = camera.ShownLayers;
        // With a replacement shader, projectors would draw their receivers twice.
        var projectors = camera.Replacement == null ? CollectionsMarshal.AsSpan(Engine.Current.Cameras.Projectors) : [];
        foreach (var projector in projectors) projector.Aim();
        for (int i = 0; i < visibleCount; i++)
        {
            var (renderer, distance) = visible[i];
            if (!renderer.Running) continue;
            if (renderer.WritesQuads)
            {
                // Quads are written later, when their batch is known. They receive no projections.
                foreach (var material in renderer.SharedMaterials)
                    if (material.OrNull() is { } usable) Insert(renderer, quads.Mesh, 0, usable, renderer.Overrides, distance);
                continue;
            }
            renderer.Face(camera);
            if (renderer.Mesh.OrNull() is not { Drawable: true } mesh) continue;
            var (firstSubMesh, subMeshes) = renderer.SubMeshesIn(mesh);
            var materials = renderer.SharedMaterials;
            for (int j = 0; j < materials.Length; j++)
            {
                // Surplus materials draw the last sub-mesh again.
                if (materials[j].OrNull() is { } material)
                    Add(renderer, mesh, firstSubMesh + Math.Min(j, subMeshes - 1), material, renderer.Overrides, distance);
            }
            foreach (var projector in projectors)
            {
                if (projector.Material.OrNull() is not { } light) continue;
                if ((mask & 1 << projector.GameObject.Layer) == 0 || !projector.Reaches(renderer) || HasClearParts(materials)) continue;
                for (int j = 0; j < subMeshes; j++)
                    Add(renderer, mesh, firstSubMesh + j, light, ValuesOn(renderer, j < materials.Length ? materials[j] : null, projector), distance);
            }
        }
        if (fadedCount > 0) DrawGroundProjectionsFirst(projectors);
        Sort();
        quads.Clear();
        Merge(camera);
        quads.Finish();
    }

    /// <summary>Projections would show there too. A shader with a cutoff has holes instead, such as that of a figure that fades.</summary>
    static bool HasClearParts(Material?[] materials) => materials is [{ Queue: > LastGroundQueue } only] && !only.Has(cutoffId);

    /// <summary>A projection is as faint as the figure that it falls on. The ground of a 2D map keeps its shadows when it fades to black.</summary>
    PropertySet ValuesOn(Renderer receiver, Material? material, Projector projector)
    {
        if (material.OrNull() is not { Queue: > LastGroundQueue } figure || !figure.Has(colorId)) return projector.Values;
        float alpha = (receiver.Overrides is { } own && own.Has(colorId) ? own.GetColor(colorId) : figure.Color).A;
        if (alpha >= 1) return projector.Values;
        if (fadedCount == fadedValues.Count) fadedValues.Add(new());
        var faded = fadedValues[fadedCount++];
        faded.CopyFrom(projector.Values);
        faded.Set(opacityId, Math.Max(alpha, 0));
        return faded;
    }

    /// <summary>A figure that fades writes its depth, and would leave a hole in the light that is drawn behind it later.</summary>
    void DrawGroundProjectionsFirst(ReadOnlySpan<Projector> projectors)
    {
        foreach (var projector in projectors)
            for (int i = 0; i < itemCount; i++)
                if (ReferenceEquals(items[i].Overrides, projector.Values) && items[i].Renderer.SharedMaterial is { Queue: <= LastGroundQueue })
                    keys[i] &= ~(ulong)uint.MaxValue;
    }

    void Add(Renderer renderer, Mesh mesh, int subMesh, Material material, PropertySet? overrides, float distance)
    {
        if (mesh.IndexCount(subMesh) > 0) Insert(renderer, mesh, subMesh, material, overrides, distance);
    }

    void Insert(Renderer renderer, Mesh mesh, int subMesh, Material material, PropertySet? overrides, float distance)
    {
        if (itemCount == items.Length) Grow();
        items[itemCount] = new Item { Renderer = renderer, Mesh = mesh, Material = material, Overrides = overrides, SubMesh = subMesh };
        int queue = material.Queue;
        uint rank = queue <= LastOpaqueQueue ? (uint)material.InstanceId << 16 | (uint)mesh.InstanceId & 0xFFFF
            : renderer.OrderInQueue is { } explicitOrder ? LastHalf | Ascending(explicitOrder)
            : ~Ascending(distance) >> 1;
        order[itemCount] = itemCount;
        keys[itemCount++] = (ulong)(ushort)(Math.Clamp(renderer.SortingOrder, short.MinValue, short.MaxValue) - short.MinValue) << 48
            | (ulong)Math.Clamp(queue, 0, ushort.MaxValue) << 32 | rank;
    }

    /// <summary>Drops all references, so that the list does not keep assets alive.</summary>
    public void Forget()
    {
        Array.Clear(visible, 0, visibleCount);
        Array.Clear(items, 0, itemCount);
        Array.Clear(calls, 0, callCount);
        visibleCount = itemCount = callCount = matrixCount = detailCount = 0;
    }

    /// <summary>Turns each run of compatible items into one draw call per pass.</summary>
    void Merge(Camera camera)
    {
        var replacement = camera.Replacement.OrNull();
        if (matrices.Length < itemCount) matrices = new Matrix4x4[items.Length];
        for (int start = 0, end; start < itemCount; start = end)
        {
            ref readonly var first = ref ItemAt(start);
            var shader = replacement ?? first.Material.Shader.Usable;
            var call = new DrawCall(first.Mesh, first.SubMesh, first.Material, shader, Pass: 0, first.Overrides, start, Count: 1, StoreMatrix(start))
            {
                LightMap = first.Renderer.LightMap, BonesPerVertex = first.Renderer.BonesPerVertex, FirstDetail = detailCount,
            };
            if (first.Renderer.WritesQuads) end = MergeQuads(ref call, camera);
            else if (first.Renderer.Part is not null) end = MergeParts(ref call);
            else end = MergeInstances(ref call);

            if (first.Renderer.WritesQuads && call.QuadCount == 0) continue;
            if (call.HasDetails) AddDetails(call);
            AddPasses(call, replacement is null ? null : camera.ReplacementTag);
        }
        matrixCount = itemCount;
    }

    ref readonly Item ItemAt(int index) => ref items[order[index]];

    /// <summary>Quad renderers write into one shared mesh, in drawing order. Returns the end of the run, as the next two methods do.</summary>
    int MergeQuads(ref DrawCall call, Camera camera)
    {
        int end = call.FirstInstance + 1;
        while (TryJoin(call, end, call.SubMesh) && ReferenceEquals(ItemAt(end).Overrides, call.Overrides)) end++;
        int firstQuad = quads.Count;
        for (int i = call.FirstInstance; i < end; i++) ((QuadRenderer)ItemAt(i).Renderer).Write(quads, camera);
        call = call with { FirstQuad = firstQuad, QuadCount = quads.Count - firstQuad };
        return end;
    }

    /// <summary>Adjacent sub-meshes of a combined mesh are drawn as one instance, so they must share their overrides.</summary>
    int MergeParts(ref DrawCall call)
    {
        int start = call.FirstInstance, end = start + 1;
        while (TryJoin(call, end, call.SubMesh + end - start) && ReferenceEquals(ItemAt(end).Overrides, call.Overrides)) end++;
        call = call with { MoreSubMeshes = end - start - 1 };
        return end;
    }

    /// <summary>Draws items with the same mesh as instances. Per-instance shader properties do not break the batch.</summary>
    int MergeInstances(ref DrawCall call)
    {
        bool hasInstanceProperties = call.Shader.IsPerInstance(call.Overrides);
        int end = call.FirstInstance + 1;
        for (; TryJoin(call, end, call.SubMesh); end++)
        {
            var overrides = ItemAt(end).Overrides;
            if (hasInstanceProperties ? !call.Shader.IsPerInstance(overrides) : !ReferenceEquals(overrides, call.Overrides)) break;
        }
        call = call with
        {
            Count = end - call.FirstInstance,
            HasInstanceProperties = hasInstanceProperties,
            Overrides = hasInstanceProperties ? null : call.Overrides,
        };
        return end;
    }

    /// <summary>Whether an item draws the given sub-mesh with the same state as the call, ignoring overrides. If so, its matrix is stored.</summary>
    bool TryJoin(in DrawCall call, int index, int subMesh)
    {
        if (index == itemCount) return false;
        // Transparent objects with several passes are not batched: each must finish all passes before the next starts.
        if (index == call.FirstInstance + 1 && call.Shader.Passes.Count > 1 && call.Material.Queue > LastOpaqueQueue) return false;
        ref readonly var next = ref ItemAt(index);
        return ReferenceEquals(next.Material, call.Material) && ReferenceEquals(next.Mesh, call.Mesh) && next.SubMesh == subMesh
            && next.Renderer.LightMapIndex == ItemAt(call.FirstInstance).Renderer.LightMapIndex && next.Renderer.BonesPerVertex == call.BonesPerVertex
            && StoreMatrix(index) == call.Mirrored;
    }

    void AddPasses(in DrawCall call, string? replacementTag)
    {
        var passes = call.Shader.Passes;
        for (int pass = 0; pass < passes.Count; pass++)
        {
            if (!passes[pass].Replaces(call.Material, replacementTag)) continue;
            if (callCount == calls.Length) Array.Resize(ref calls, Math.Max(16, callCount * 2));
            calls[callCount++] = call with { Pass = pass };
        }
    }

    void AddDetails(in DrawCall call)
    {
        if (detailCount + call.Count > details.Length) Array.Resize(ref details, Math.Max(64, (detailCount + call.Count) * 2));
        for (int i = 0; i < call.Count; i++)
        {
            ref readonly var item = ref ItemAt(call.FirstInstance + i);
            var detail = item.Renderer.Detail;
            details[detailCount++] = call.HasInstanceProperties ? detail with { FirstInstanceProperty = WriteInstanceProperties(item, call.Shader) } : detail;
        }
    }

    /// <summary>Appends an item's per-instance properties to the bone texture and returns their offset.</summary>
    static int WriteInstanceProperties(in Item item, Shader shader)
    {
        int rows = 0;
        foreach (var value in shader.InstanceProperties) rows += value.Rows;
        var room = MemoryMarshal.Cast<Matrix4x4, Vector4>(Engine.Current.Bones.Add((rows + 3) / 4, out int first));
        foreach (var value in shader.InstanceProperties)
        {
            var holder = item.Overrides?.Has(value.Id) == true ? item.Overrides
                : item.Material.Properties.Has(value.Id) ? item.Material.Properties
                : shader.Defaults;
            if (value.IsMatrix) MemoryMarshal.Cast<Vector4, Matrix4x4>(room)[0] = holder.GetMatrix(value.Id);
            else room[0] = holder.GetVector(value.Id);
            room = room[value.Rows..];
        }
        return first;
    }

    /// <summary>Stores an item's world matrix; true if the matrix mirrors.</summary>
    bool StoreMatrix(int index)
    {
        ref var matrix = ref matrices[index];
        matrix = items[order[index]].Renderer.WorldMatrix;
        var x = new Vector3(matrix.M11, matrix.M12, matrix.M13);
        var y = new Vector3(matrix.M21, matrix.M22, matrix.M23);
        var z = new Vector3(matrix.M31, matrix.M32, matrix.M33);
        return Vector3.Dot(Vector3.Cross(x, y), z) < 0;
    }

    void Grow()
    {
        int size = Math.Max(64, items.Length * 2);
        Array.Resize(ref items, size);
        Array.Resize(ref keys, size);
        Array.Resize(ref order, size);
        spareKeys = new ulong[size];
        spareOrder = new int[size];
    }

    /// <summary>A stable LSD radix sort by bytes. Bytes that are equal in all keys are skipped.</summary>
    void Sort()
    {
        ulong differing = 0;
        foreach (ulong key in keys.AsSpan(0, itemCount)) differing |= key ^ keys[0];
        Span<int> starts = stackalloc int[256];
        for (int shift = 0; shift < 64; shift += 8)
        {
            if ((byte)(differing >> shift) == 0) continue;
            starts.Clear();
            for (int i = 0; i < itemCount; i++) starts[(byte)(keys[i] >> shift)]++;
            int sum = 0;
            foreach (ref int start in starts)
            {
                int count = start;
                start = sum;
                sum += count;
            }
            for (int i = 0; i < itemCount; i++)
            {
                int to = starts[(byte)(keys[i] >> shift)]++;
                spareKeys[to] = keys[i];
                spareOrder[to] = order[i];
            }
            (keys, spareKeys) = (spareKeys, keys);
            (order, spareOrder) = (spareOrder, order);
        }
    }

    static float Ahead(Vector3 point, in Matrix4x4 view) => point.X * view.M13 + point.Y * view.M23 + point.Z * view.M33 + view.M43;

    /// <summary>Maps a float to an unsigned key with the same order.</summary>
    static uint Ascending(float number)
    {
        int bits = BitConverter.SingleToInt32Bits(number + 0f);   // + 0f turns -0 into 0, with which it must tie
        return (uint)(bits < 0 ? ~bits : bits ^ int.MinValue);
    }

    /// <summary>Maps an int to a 31-bit key with the same order; extreme values are clamped.</summary>
    static uint Ascending(int number) => (uint)(Math.Clamp(number, -(1 << 30), (1 << 30) - 1) + (1 << 30));
}
