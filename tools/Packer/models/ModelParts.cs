using System.Numerics;
using Client.Actor;
using EbonEngine;

namespace Packer;

/// <summary>The bundles of skeletons and of the mesh parts that are skinned to them.</summary>
static class ModelParts
{
    /// <summary>The root carries an empty skinned renderer, into which the client combines the parts.</summary>
    public static ModelBundle Skeleton(ModelFolder folder, SourceLine line)
    {
        folder.OptionsOf(line).End();
        string name = line.Values[0];
        return new(folder.BundleOf(name), line, [line], recipe =>
        {
            var root = GameObject.NewTemplate("characterbase");
            root.Add<SkinnedMeshRenderer>();
            recipe.Skeleton(name, line).Build(root);
            return [root];
        });
    }

    public static ModelBundle Part(ModelFolder folder, SourceLine line)
    {
        string name = line.Values[0];
        var skeleton = SkeletonOf(folder, line);
        return new(folder.BundleOf(name), line, MeshLines(folder, line), recipe =>
        {
            var mesh = recipe.Find<Mesh>(name, line);
            var content = GameObject.NewTemplate(name);
            var holder = new MeshHolder { Name = "meshHolder", MeshContent = content };
            if (skeleton is null)
            {
                content.Add<MeshFilter>().Mesh = mesh;
                content.Add<MeshRenderer>();
            }
            else
            {
                var bones = recipe.Skeleton(skeleton.Values[0], line);
                holder.BoneContent = [.. DropUnusedBones(mesh).Select(bones.NameOf)];
                content.Add<SkinnedMeshRenderer>().SharedMesh = mesh;
            }
            return [holder, content, mesh];
        });
    }

    /// <summary>Null for a rigid part.</summary>
    public static SourceLine? SkeletonOf(ModelFolder folder, SourceLine part)
    {
        var words = folder.OptionsOf(part);
        var skeleton = words.Option("on") ? folder.Find("skeleton", words.Text("the skeleton"), part) : null;
        words.End();
        return skeleton;
    }

    /// <summary>The bundle source lines that build the part's mesh.</summary>
    public static SourceLine[] MeshLines(ModelFolder folder, SourceLine part)
    {
        var mesh = ModelFolder.Reword(part, ["mesh", .. part.Values]);
        return SkeletonOf(folder, part) is { } skeleton ? [mesh, skeleton] : [mesh];
    }

    /// <summary>
    /// Keeps only the bones that influence a vertex, and returns their indices in the skeleton. A combined character has the bones of
    /// all its parts concatenated, and each costs a matrix per frame.
    /// </summary>
    static List<int> DropUnusedBones(Mesh mesh)
    {
        var used = new List<int>();
        var weights = mesh.GetStream<Vector4>(VertexStream.BoneWeights);
        var indices = mesh.GetStream<Vector4>(VertexStream.BoneIndices).ToArray();
        for (int vertex = 0; vertex < indices.Length; vertex++)
            for (int i = 0; i < 4; i++) indices[vertex][i] = weights[vertex][i] > 0 ? NumberOf((int)indices[vertex][i]) : 0;
        mesh.SetStream(VertexStream.BoneIndices, indices);
        mesh.BindPoses = [.. used.Select(bone => mesh.BindPoses[bone])];
        return used;

        int NumberOf(int bone)
        {
            if (!used.Contains(bone)) used.Add(bone);
            return used.IndexOf(bone);
        }
    }
}
