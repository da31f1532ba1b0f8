/*
 * Turns the lines below a scene's recipe into its root objects, in written order. Each object line
 * goes to a new ObjectRecipe, while fog and ambient lines fill in one shared Atmosphere. That
 * object joins the roots last, wherever its lines stand, and is left out if there are none.
 */
using EbonEngine;

namespace Packer;

/// <summary>Builds a 3D scene from its objects. Fog and ambient light become one more object, with an Atmosphere component.</summary>
sealed class SceneRecipe(BundleRecipe bundle, Palette palette)
{
    public Scene Build(string name, SourceLine recipe)
    {
        var roots = new List<GameObject>();
        Atmosphere? atmosphere = null;
        foreach (var line in recipe.Children)
        {
            var words = new ArgumentReader(line, palette);
            switch (line.Key)
            {
                case "object": roots.Add(new ObjectRecipe(bundle, palette).Build(words.Text("a name"), line)); break;
                case "fog":
                    GetOrAddAtmosphere().FogColor = words.Color("the colour");
                    GetOrAddAtmosphere().FogStart = words.Number("where it begins");
                    GetOrAddAtmosphere().FogEnd = words.Number("where it hides everything");
                    // Equal distances are refused too: fog that begins at 10 must end above 10.
                    if (GetOrAddAtmosphere().FogEnd <= GetOrAddAtmosphere().FogStart) throw line.Error("the fog must end farther away than it begins");
                    break;
                case "ambient":
                    GetOrAddAtmosphere().AmbientSky = words.Color("the light from above");
                    GetOrAddAtmosphere().AmbientGround = words.Color("the light from below");
                    break;
                default: throw line.Error("a scene has only objects, fog and ambient");
            }
            words.End();
        }
        if (atmosphere is not null) roots.Add(atmosphere.GameObject);
        return new Scene(name, [.. roots]);

        // Created by the first fog or ambient line; later ones get the same component, so a
        // repeated line overwrites the earlier values.
        Atmosphere GetOrAddAtmosphere() => atmosphere ??= GameObject.NewTemplate(nameof(Atmosphere)).Add<Atmosphere>();
    }
}
