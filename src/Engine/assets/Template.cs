/*
 * Writes hierarchies into a bundle and rebuilds them from it. Both directions number the parts in
 * one walk: an object, its transform, its other components, then its children in depth. Write puts
 * out the object tree, then a table of outside references, then the fields, and Read takes them in
 * that order. In the fields, a positive number is a part of these hierarchies, and a negative one
 * is an entry of the table.
 */
namespace EbonEngine;

/// <summary>
/// Serializes inactive hierarchies for bundles. As in cloning, all objects and components come first and the fields second, so
/// any field can reference any of them. A template has one root, a scene any number.
/// </summary>
static class Template
{
    const int MaxObjectDepth = 256;

    /// <param name="linkTo">Returns the reference number of another asset.</param>
    public static void Write(BoundedWriter file, IReadOnlyList<GameObject> roots, Func<EngineObject, int> linkTo)
    {
        file.Count(roots.Count);
        foreach (var root in roots) WriteObject(file, root, MaxObjectDepth);

        var parts = new List<EngineObject>();
        foreach (var root in roots) AddParts(root, parts);
        var numbers = new Dictionary<EngineObject, int>();
        // Numbers start at 1, so the first root is 1 and its transform 2.
        for (int i = 0; i < parts.Count; i++) numbers.Add(parts[i], i + 1);

        var outside = new List<(int Link, int Part)>();
        // The fields go to a writer of their own, because the table that precedes them in the file
        // is only complete once they are written.
        var body = new BoundedWriter();
        var fields = new FieldWriter(body, target =>
        {
            if (numbers.TryGetValue(target, out int own)) return own;
            // The entry is added before the count is read, so the first outside reference becomes
            // -1 and the second -2. Repeated targets get an entry each time.
            outside.Add(Outside(target, linkTo));
            return -outside.Count;
        });
        foreach (var part in parts)
            if (part is Component component) fields.Write(component);

        file.Count(outside.Count);
        foreach (var (link, part) in outside)
        {
            file.Count(link);
            file.Count(part);
        }
        file.Part(body);
    }

    static void WriteObject(BoundedWriter file, GameObject target, int deeper)
    {
        if (deeper == 0) throw new InvalidDataException($"{target.Name} is nested too deeply: a bundle holds {MaxObjectDepth} objects one inside the other.");
        file.Text(target.Name);
        file.Text(target.Tag);
        file.Int(target.Layer);
        file.Bool(target.Active);
        // The transform is left out, since a new object already has one.
        file.Count(target.Components.Length - 1);
        foreach (var component in target.Components[1..]) file.Text(component.GetType().Name);
        file.Count(target.Transform.Children.Count);
        foreach (var child in target.Transform.Children) WriteObject(file, child.GameObject, deeper - 1);
    }

    /// <summary>Encodes a reference to another asset, or to an object or component of another template.</summary>
    static (int Link, int Part) Outside(EngineObject target, Func<EngineObject, int> linkTo)
    {
        // An asset that is neither an object nor a component has no parts, so it is linked
        // directly with part 0.
        if ((target as GameObject ?? (target as Component)?.GameObject) is not { } holder) return (linkTo(target), 0);
        var parts = new List<EngineObject>();
        var root = holder.Transform.Root.GameObject;
        AddParts(root, parts);
        // Parts count from 0 here, unlike the numbers in fields: 0 is the root itself and 1 its
        // transform.
        return (linkTo(root), parts.IndexOf(target));
    }

    /// <summary>
    /// This order must stay the same as the one in which ReadObject adds its parts, or references
    /// would reach the wrong ones.
    /// </summary>
    static void AddParts(GameObject target, List<EngineObject> parts)
    {
        parts.Add(target);
        parts.AddRange(target.Components);
        foreach (var child in target.Transform.Children) AddParts(child.GameObject, parts);
    }

    /// <param name="linked">Resolves the reference number of another asset.</param>
    public static GameObject[] Read(BoundedReader file, Func<int, EngineObject?> linked)
    {
        var parts = new List<EngineObject?>();
        var roots = new GameObject[file.Count(smallestElement: 6)];
        for (int i = 0; i < roots.Length; i++) roots[i] = ReadObject(file, null, parts, MaxObjectDepth);

        var outside = new (int Link, int Part)[file.Count(smallestElement: 2)];
        // These are numbers: no elements follow them.
        for (int i = 0; i < outside.Length; i++) outside[i] = (file.Count(smallestElement: 0), file.Count(smallestElement: 0));

        var body = file.Part();
        var fields = new FieldReader(body, number =>
        {
            // With 3 parts and 2 outside entries, the numbers from -2 to 3 pass. Below, -1 finds
            // entry 0 and -2 entry 1.
            if (number > parts.Count || number < -outside.Length) throw body.Damaged($"there is no part {number}");
            if (number > 0) return parts[number - 1];
            var (link, part) = outside[-number - 1];
            var asset = linked(link);
            if (part == 0 || asset is not GameObject other) return asset;
            // The part is found by walking the other hierarchy in the order that Outside used; an
            // index past its end gives null.
            var others = new List<EngineObject>();
            AddParts(other, others);
            return part < others.Count ? others[part] : null;
        });
        // Fields lie in the file in part order. Those of a component that could not be made are
        // skipped, so that the next component reads its own.
        foreach (var part in parts)
            if (part is Component component) fields.Read(component);
            else if (part is null) fields.Skip();
        return roots;
    }

    static GameObject ReadObject(BoundedReader file, Transform? parent, List<EngineObject?> parts, int deeper)
    {
        // The roots start at MaxObjectDepth and each level takes one off, so 256 nested objects
        // pass and the next level fails, as in WriteObject.
        if (deeper == 0) throw file.Damaged("its objects are nested too deeply");
        var target = parent is null ? GameObject.NewTemplate(file.Text()) : new GameObject(file.Text(), parent);
        target.Tag = file.Text();
        target.Layer = file.Int(0, 31);
        target.Active = file.Bool();
        parts.Add(target);
        // The transform takes its number here without a type name in the file, matching what
        // WriteObject leaves out.
        parts.Add(target.Transform);
        for (int left = file.Count(); left > 0; left--)
        {
            string type = file.Text();
            var component = ObjectTypes.Create<Component>(type);
            if (component is null) Log.Error($"{file.Source}: {target.Name} has a {type}, which no class is called.");
            else target.Attach(component);
            // An unknown component is added as null, which keeps the numbers of all later parts
            // right.
            parts.Add(component);
        }
        for (int left = file.Count(smallestElement: 6); left > 0; left--) ReadObject(file, target.Transform, parts, deeper - 1);
        return target;
    }
}
