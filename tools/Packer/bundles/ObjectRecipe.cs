using EbonEngine;

namespace Packer;

/// <summary>
/// Builds an object template. An object's child lines are its settings (layer, tag, off, at, turn, scale), its children ("object") and
/// its components by class name, each with its stored fields below it.
/// </summary>
sealed class ObjectRecipe(BundleRecipe bundle, Palette palette)
{
    /// <summary>The keywords of an object's child lines that are not components.</summary>
    public static readonly string[] Settings = ["layer", "tag", "off", "at", "turn", "scale", "skeleton", "lightmap", "object"];

    readonly List<(Component Target, SourceLine Line)> unfilled = [];
    readonly List<(GameObject Root, SkeletonRecipe Skeleton)> figures = [];
    readonly List<(GameObject Target, SourceLine Line)> lightMaps = [];

    public GameObject Build(string name, SourceLine recipe)
    {
        var root = GameObject.NewTemplate(name);
        Build(root, recipe);
        // Fields are set last, because they may refer to any part of the hierarchy.
        foreach (var (target, line) in unfilled) new FieldFiller(bundle, palette, target.GameObject).Fill(target, line);
        foreach (var (figure, skeleton) in figures) skeleton.Connect(figure);
        foreach (var (target, line) in unfilled) CheckBones(target, line);
        foreach (var (target, line) in unfilled) bundle.ClipTargets.AddPlayer(target, line);
        foreach (var (target, line) in lightMaps) LightMapRecipe.Apply(target, line, bundle, palette);
        return root;
    }

    static void CheckBones(Component target, SourceLine line)
    {
        if (target is SkinnedMeshRenderer { SharedMesh: { } mesh, Bones.Length: > 0 and var bones } && mesh.BindPoses.Length > bones)
            throw line.Error($"the mesh '{mesh.Name}' has {mesh.BindPoses.Length} bones, its object's skeleton only {bones}");
    }

    void Build(GameObject target, SourceLine recipe)
    {
        foreach (var line in recipe.Children)
        {
            var words = new ArgumentReader(line, palette);
            switch (line.Key)
            {
                case "layer": target.Layer = Layer(words.Text("the layer"), line); break;
                case "tag": target.Tag = words.Text("the tag"); break;
                case "off": target.Active = false; break;
                case "at": target.Transform.LocalPosition = words.Triple("the place"); break;
                case "turn": target.Transform.LocalEulerAngles = words.Triple("the angles"); break;
                case "scale": target.Transform.LocalScale = words.Triple("the scale"); break;
                case "skeleton": Build(target, bundle.Skeleton(words.Text("the skeleton"), line)); break;
                case "lightmap":
                    lightMaps.Add((target, line));
                    continue;   // its words are read at the end
                case "object": Build(new GameObject(words.Text("a name"), target.Transform), line); break;
                default:
                    if (!char.IsUpper(line.Key[0])) throw line.Error($"an object has no '{line.Key}': {string.Join(", ", Settings)} or a component");
                    unfilled.Add((target.Add(line.Key) ?? throw line.Error($"no component is called '{line.Key}'"), line));
                    break;
            }
            words.End();
        }
    }

    void Build(GameObject target, SkeletonRecipe skeleton)
    {
        skeleton.Build(target);
        figures.Add((target, skeleton));
    }

    static int Layer(string name, SourceLine line) =>
        Layers.Find(name) is >= 0 and var layer ? layer : throw line.Error($"the game has no layer '{name}'");
}
