namespace EbonEngine;

/// <summary>
/// Builds an inert hierarchy from a bundle. As in cloning, all objects and components come first and the fields
/// second, so that any field can refer to any of them. The packer's writer makes the same walk.
/// </summary>
sealed class TemplateReader(BoundedReader file, Func<int, EngineObject?> otherAsset) : FieldVisitor
{
    readonly List<EngineObject> made = [];

    public GameObject Read()
    {
        var root = ReadObject(null);
        foreach (var target in made)
            if (target is Component component)
            {
                file.BeginFields();   // fields are found by name: one that a class has lost or gained does no harm
                component.VisitFields(this);
                file.EndFields();
            }
        return root;
    }

    GameObject ReadObject(Transform? parent)
    {
        var target = new GameObject(file.Text(), template: true) { Layer = file.Int(0, 31), Tag = file.Text(), Active = file.Bool() };
        if (parent is not null) target.Transform.SetParent(parent, keepWorld: false);
        made.Add(target);
        made.Add(target.Transform);
        for (int left = file.Count(); left > 0; left--)
        {
            string type = file.Text();
            made.Add(target.Add(type) ?? throw new InvalidDataException($"{target.Name}: no component is called {type}."));
        }
        for (int left = file.Count(); left > 0; left--) ReadObject(target.Transform);
        return target;
    }

    public override void Value<T>(string? name, ref T value) { if (file.Find(name)) value = file.Value<T>(); }
    public override void Text(string? name, ref string? value) { if (file.Find(name)) value = file.Text(); }
    public override int Count(string name, int count) => file.Find(name) ? file.Count() : count;

    /// <summary>Positive numbers mean the template's own parts, negative ones other assets, 0 none.</summary>
    public override void Reference<T>(string? name, ref T? value) where T : class
    {
        if (!file.Find(name)) return;
        int number = file.Int(int.MinValue, made.Count);
        value = (number > 0 ? made[number - 1] : number < 0 ? otherAsset(-number) : null) as T;
    }
}
