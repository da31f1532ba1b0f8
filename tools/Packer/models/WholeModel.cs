/*
 * Combines a part, its material, and optionally animations and simpler meshes into one object
 * template. The constructor reads the declaration and its settings and resolves each name to a
 * source line, so bad references fail before anything is built. Bundle then lists the lines to
 * build and passes on Assets, which creates the objects from the finished recipe. Assets takes one
 * of two ways: AddRenderer sets up ordinary renderers with an optional animator, while Bake stores
 * the animation as matrices for a player component.
 */
using Client.Actor;
using EbonEngine;

namespace Packer;

/// <summary>A whole-object template: one part with its material and perhaps its animations, all in one bundle.</summary>
sealed class WholeModel
{
    /// <summary>
    /// Used for a baked model whose material names no shader of its own.
    /// </summary>
    const string SkinningShader = "Skelvo/Skelvo_Lit";

    readonly ModelFolder folder;
    readonly SourceLine line, part;
    /// <summary>
    /// Null if the part is rigid.
    /// </summary>
    readonly SourceLine? skeleton;
    /// <summary>
    /// The material comes first and its textures follow; Assets depends on that order.
    /// </summary>
    readonly SourceLine[] materialLines;
    readonly ModelAnimations? animations;
    readonly bool isBaked;
    /// <summary>The bones of a baked model that are exposed as child objects.</summary>
    readonly List<string> joints = [];
    /// <summary>
    /// In order of strictly growing distance, which ReadSetting enforces.
    /// </summary>
    readonly List<(float Distance, SourceLine Part)> levelsOfDetail = [];
    /// <summary>The times are normalized, from 0 to 1.</summary>
    readonly List<(string Clip, float Time, int Id)> events = [];
    readonly HashSet<string> rootMotionClips = [];

    /// <summary>
    /// The words are read in a fixed order: name, part, material, animations, "baked", "joints".
    /// Any word after the material is taken as the name of the animations, so a baked model always
    /// has animations, and later code uses them without a null check.
    /// </summary>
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
        // The joints come last because they take all the words that remain.
        if (isBaked && words.Option("joints"))
            while (words.More) joints.Add(words.Text("a bone"));
        words.End();
        if (!isBaked && line.Children is [var child, ..]) throw child.Error("only a baked model has lines below it");
        // This needs the skeleton and the animations, which the settings are checked against, so
        // it follows their assignment.
        foreach (var setting in line.Children) ReadSetting(setting);
        // Clips and mesh share bone indices, which agree only on one skeleton.
        if (animations is not null && animations.Skeleton != skeleton) throw line.Error("its part and its animations are not on the same skeleton");
        materialLines = ModelMaterials.SelfContainedLines(folder, material, isBaked ? SkinningShader : ModelMaterials.DefaultShader);
    }

    string Name => line.Values[0];

    void ReadSetting(SourceLine setting)
    {
        var words = folder.ArgumentsOf(setting);
        switch (setting.Key)
        {
            case "lod":
                float distance = words.Number("the distance");
                var simpler = folder.Find("part", words.Text("a part"), setting);
                // After a level at 10, another at 10 is refused and one at 20 is accepted.
                if (levelsOfDetail is [.., var nearer] && distance <= nearer.Distance) throw setting.Error("each distance is greater than the one before");
                // All levels share one set of baked matrices, so their bones must be numbered
                // alike.
                if (ModelParts.SkeletonOf(folder, simpler) != skeleton) throw setting.Error("the part is not on the model's skeleton");
                levelsOfDetail.Add((distance, simpler));
                break;
            case "event":
                string clip = ReadClipName(words);
                float time = words.Number("the time");
                if (time is < 0 or > 1) throw setting.Error("times are parts of the clip, from 0 to 1");
                events.Add((clip, time, words.Integer("the id", int.MinValue, int.MaxValue)));
                break;
            case "rootmotion":
                rootMotionClips.Add(ReadClipName(words));
                break;
            default:
                throw setting.Error($"a baked model has no '{setting.Key}': lod, event, rootmotion");
        }
        words.End();
        setting.CheckRead();
    }

    /// <summary>
    /// Only baked models have settings, so the animations are present here.
    /// </summary>
    string ReadClipName(ArgumentReader words)
    {
        string name = words.Text("a clip");
        return animations!.Clips.Exists(clip => clip.Values[0] == name) ? name : throw words.Error($"there is no clip '{name}'");
    }

    /// <summary>
    /// Assets is only handed over here and not run, which lets Bake call this method again for the
    /// fingerprint.
    /// </summary>
    public ModelBundle Bundle()
    {
        // A part may serve at several distances, but its mesh is built once. The second Distinct
        // does the same for the skeleton line that every skinned part brings along.
        var parts = levelsOfDetail.Select(static level => level.Part).Prepend(part).Distinct();
        var meshLines = parts.SelectMany(one => ModelParts.MeshLines(folder, one)).Distinct();
        return new(folder.BundleOf(Name), line, [.. meshLines, .. materialLines, .. animations?.Clips ?? []], Assets);
    }

    /// <summary>
    /// Gathers what the bundle holds: the template, the main mesh, the material, its textures, and
    /// whatever the chosen way of rendering adds.
    /// </summary>
    IEnumerable<EngineObject> Assets(BundleRecipe recipe)
    {
        var root = GameObject.NewTemplate(Name);
        var mesh = recipe.Find<Mesh>(part.Values[0], line);
        var material = recipe.Find<Material>(materialLines[0].Values[0], line);
        var textures = materialLines[1..].Select(texture => recipe.Find<Texture>(texture.Values[0], texture));
        var bones = skeleton is null ? null : recipe.Skeleton(skeleton.Values[0], line);
        var more = isBaked ? Bake(root, mesh, material, bones!, recipe) : AddRenderer(root, mesh, material, bones, animations?.Build(recipe));
        return [root, mesh, material, .. textures, .. more];
    }

    /// <summary>
    /// Returns the assets needed besides the mesh and the material: none unless the model is
    /// animated.
    /// </summary>
    EngineObject[] AddRenderer(GameObject root, Mesh mesh, Material material, SkeletonRecipe? bones, AnimationClip[]? clips)
    {
        // The model has a single material, so each sub-mesh gets the same one.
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
        // WithController puts the controller first, and the whole array goes into the bundle.
        root.Add<Animator>().Controller = (AnimatorController)assets[0];
        return assets;
    }

    EngineObject[] Bake(GameObject root, Mesh mesh, Material material, SkeletonRecipe bones, BundleRecipe recipe)
    {
        // In the same order as the distances, so that the two arrays match by index.
        Mesh[] lodMeshes = [.. levelsOfDetail.Select(level => recipe.Find<Mesh>(level.Part.Values[0], line))];
        // The renderer and the player each get just one material, which covers one sub-mesh.
        if (lodMeshes.Append(mesh).Any(static one => one.SubMeshCount > 1)) throw line.Error("a baked model has one sub-mesh");
        if (!material.Has("_Skelvo_TextureMatrix")) throw line.Error($"the shader '{material.Shader.Name}' does not read baked bones");
        var (anim, matrices) = new SkelvoSampler(bones, mesh, rootMotionClips).Bake(Name, animations!.Build(recipe));
        // The full bundle name keeps models apart, and the fingerprint gives the model another
        // guid whenever it changes.
        anim.guid = $"{folder.BundleOf(Name)} {Bundle().Fingerprint}";
        anim.lodDistances = [.. levelsOfDetail.Select(static level => level.Distance)];
        anim.lodMeshes = lodMeshes;
        // Frame counts are known only after baking. In a clip of 30 frames, a mark at 0.5 falls on
        // frame 15, and one at 1 on frame 29, because 30 is cut back to the last frame.
        foreach (var clip in anim.clips) clip.events = EventsOf(clip);
        foreach (string joint in joints)
        {
            int bone = bones.Find(joint);
            if (bone < 0) throw line.Error($"the skeleton has no bone '{joint}'");
            anim.bones[bone].isExposed = true;
            // The child sits directly under the root, however deep its bone is in the skeleton.
            _ = new GameObject(joint, root.Transform);
        }
        // The renderer is culled by the mesh's bounds, wherever the shader moves its vertices.
        foreach (var one in lodMeshes.Append(mesh)) one.Bounds = anim.bounds;
        root.Add<MeshFilter>().Mesh = mesh;
        root.Add<MeshRenderer>().SharedMaterial = material;
        var player = root.Add<SkelvoPlayerBehaviour>();
        player.anim = anim;
        player.mesh = mesh;
        player.mtrl = material;
        player.textureRawData = matrices;
        player.lodEnabled = lodMeshes.Length > 0;
        player.rootMotionEnabled = rootMotionClips.Count > 0;
        // Assets already returns the main mesh, so a level that reuses it is left out. Except also
        // drops repeats among the levels.
        return [anim, matrices, .. lodMeshes.Except([mesh])];
    }

    /// <summary>Later frames first, as in <see cref="SkelvoAnimEvent.CompareTo"/>.</summary>
    SkelvoAnimEvent[] EventsOf(SkelvoClip clip) =>
    [
        .. events.Where(mark => mark.Clip == clip.name)
            .Select(mark => new SkelvoAnimEvent { frameIndex = Math.Min((int)(mark.Time * clip.FrameCount), clip.FrameCount - 1), eventId = mark.Id })
            .OrderByDescending(static mark => mark.frameIndex),
    ];
}
