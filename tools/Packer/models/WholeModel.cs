using Client.Actor;
using EbonEngine;

namespace Packer;

/// <summary>A whole-object template: one part with its material and perhaps its animations, all in one bundle.</summary>
sealed class WholeModel
{
    const string SkinningShader = "Skelvo/Skelvo_Lit";

    readonly ModelFolder folder;
    readonly SourceLine line, part;
    readonly SourceLine? skeleton;
    readonly SourceLine[] materialLines;
    readonly ModelAnimations? animations;
    readonly bool isBaked;
    /// <summary>The bones of a baked model that stay as child objects.</summary>
    readonly List<string> joints = [];

    public WholeModel(ModelFolder folder, SourceLine line)
    {
        this.folder = folder;
        this.line = line;
        var words = folder.OptionsOf(line);
        part = folder.Find("part", words.Text("a part"), line);
        skeleton = ModelParts.SkeletonOf(folder, part);
        var material = folder.Find("material", words.Text("a material"), line);
        if (words.More) animations = new(folder, folder.Find("animations", words.Text("its animations"), line));
        isBaked = words.Option("baked");
        if (isBaked && words.Option("joints"))
            while (words.More) joints.Add(words.Text("a bone"));
        words.End();
        if (line.Children is [var child, ..]) throw child.Error("nothing stands below a whole model");
        if (animations is not null && animations.Skeleton != skeleton) throw line.Error("its part and its animations are not on the same skeleton");
        materialLines = ModelMaterials.SelfContainedLines(folder, material, isBaked ? SkinningShader : ModelMaterials.DefaultShader);
    }

    string Name => line.Values[0];

    public ModelBundle Bundle() => new(folder.BundleOf(Name), line, [.. ModelParts.MeshLines(folder, part), .. materialLines, .. animations?.Clips ?? []], Assets);

    IEnumerable<EngineObject> Assets(BundleRecipe recipe)
    {
        var root = GameObject.NewTemplate(Name);
        var mesh = recipe.Find<Mesh>(part.Values[0], line);
        var material = recipe.Find<Material>(materialLines[0].Values[0], line);
        var textures = materialLines[1..].Select(texture => recipe.Find<Texture>(texture.Values[0], texture));
        var bones = skeleton is null ? null : recipe.Skeleton(skeleton.Values[0], line);
        var more = isBaked ? Bake(root, mesh, material, bones!, animations!.Build(recipe)) : Dress(root, mesh, material, bones, animations?.Build(recipe));
        return [root, mesh, material, .. textures, .. more];
    }

    EngineObject[] Dress(GameObject root, Mesh mesh, Material material, SkeletonRecipe? bones, AnimationClip[]? clips)
    {
        Material[] materials = [.. Enumerable.Repeat(material, mesh.SubMeshCount)];
        if (bones is null)
        {
            root.Add<MeshFilter>().Mesh = mesh;
            root.Add<MeshRenderer>().SharedMaterials = materials;
            return [];
        }
        var skin = root.Add<SkinnedMeshRenderer>();
        skin.SharedMesh = mesh;
        skin.SharedMaterials = materials;
        bones.Build(root);
        bones.Connect(root);
        if (clips is null) return [];
        var assets = animations!.WithController(clips);
        root.Add<Animator>().Controller = (AnimatorController)assets[0];
        return assets;
    }

    EngineObject[] Bake(GameObject root, Mesh mesh, Material material, SkeletonRecipe bones, AnimationClip[] clips)
    {
        if (mesh.SubMeshCount > 1) throw line.Error("a baked model has one sub-mesh");
        if (!material.Has("_Skelvo_TextureMatrix")) throw line.Error($"the shader '{material.Shader.Name}' does not read baked bones");
        var (anim, matrices) = new SkelvoSampler(bones, mesh).Bake(Name, clips);
        anim.guid = $"{folder.BundleOf(Name)} {Bundle().Fingerprint}";
        foreach (string joint in joints)
        {
            int bone = bones.Find(joint);
            if (bone < 0) throw line.Error($"the skeleton has no bone '{joint}'");
            anim.bones[bone].isExposed = true;
            _ = new GameObject(joint, root.Transform);
        }
        // The renderer is culled by the mesh's bounds, wherever the shader moves its vertices.
        mesh.Bounds = anim.bounds;
        root.Add<MeshFilter>().Mesh = mesh;
        root.Add<MeshRenderer>().SharedMaterial = material;
        var player = root.Add<SkelvoPlayerBehaviour>();
        player.anim = anim;
        player.mesh = mesh;
        player.mtrl = material;
        player.textureRawData = matrices;
        return [anim, matrices];
    }
}
