using Client.Fx;
using EbonEngine;

namespace Client.Actor;

/// <summary>Joins the parts of a character into one skinned mesh with one sub-mesh, and so one draw call, per distinct material.</summary>
sealed class MeshCombiner
{
    const string MainPartName = "body";
    /// <summary>The most distinct materials of a character. Parts that share one count once.</summary>
    const int mMaxPartCount = 10;
    const int MaxEntries = 2 * mMaxPartCount;

    sealed record Slot(Material? Material)
    {
        public readonly List<MeshPart> SubMeshes = [];
        public readonly List<PartElement> Parts = [];
    }

    readonly List<Slot> slots = [];
    /// <summary>The body names no bones: the skeleton's renderer has been given the right ones already.</summary>
    readonly bool keepsBones;

    /// <summary>Groups the parts by material. Throws <see cref="InvalidDataException"/> when they cannot be combined.</summary>
    public MeshCombiner(IEnumerable<KeyValuePair<string, PartElement>> parts)
    {
        foreach (var (name, part) in parts)
        {
            var mesh = part.GetSkinnedMeshRenderer().SharedMesh!;
            var slot = slots.Find(known => ObjectSpawn.IsMaterialEqual(known.Material, part.material));
            if (slot is null) slots.Add(slot = new(part.material));
            for (int i = 0; i < mesh.SubMeshCount; i++) slot.SubMeshes.Add(new(mesh, i));
            if (mesh.SubMeshCount > 0) slot.Parts.Add(part);
            keepsBones |= name == MainPartName && part.GetBoneNames().Length == 0;
        }
        slots.RemoveAll(static slot => slot.SubMeshes.Count == 0);
        // Each sub-mesh is an entry, and so is each group that has to be merged.
        int entries = slots.Sum(static slot => slot.SubMeshes.Count > 1 ? slot.SubMeshes.Count + 1 : 1);
        if (slots.Count is 0 or > mMaxPartCount || entries > MaxEntries)
            throw new InvalidDataException(
                $"A character can have 1 to {mMaxPartCount} materials and {MaxEntries} combine entries, not {slots.Count} and {entries}.");
    }

    /// <summary>Destroys the root's mesh if it was combined under a name with that suffix.</summary>
    public static void DestroyCombinedMesh(GameObject? root, string suffix)
    {
        if (root.OrNull()?.Get<SkinnedMeshRenderer>()?.SharedMesh is { } mesh && mesh.Name.EndsWith(suffix, StringComparison.Ordinal))
            GhostMeshes.Destroy(mesh);
    }

    /// <summary>A mesh that the renderer has already is replaced, never overwritten: other models share it.</summary>
    public void ApplyTo(SkinnedMeshRenderer renderer, string meshName)
    {
        renderer.SharedMesh = slots is [{ SubMeshes: [var only] }] ? only.Mesh : Combine(meshName);
        renderer.SharedMaterials = [.. slots.Select(static slot => slot.Material)];
        if (!keepsBones) renderer.Bones = FindBones(new Skeleton(renderer.GameObject));
    }

    Mesh Combine(string meshName)
    {
        var combined = new Mesh { Name = meshName };
        combined.Combine([.. slots.SelectMany(static slot => slot.SubMeshes)], [.. slots.Select(static slot => slot.SubMeshes.Count)]);
        combined.Apply(dropStreams: true);
        return combined;
    }

    /// <summary>One bone for each bind pose of the combined mesh, whatever number of names a part's holder has.</summary>
    Transform?[] FindBones(Skeleton skeleton)
    {
        var all = new List<Transform?>();
        foreach (var part in slots.SelectMany(static slot => slot.Parts))
        {
            var bones = skeleton.Find(part.GetBoneNames());
            Array.Resize(ref bones, part.GetSkinnedMeshRenderer().SharedMesh!.BindPoses.Length);
            all.AddRange(bones);
        }
        return [.. all];
    }
}
