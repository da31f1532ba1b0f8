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
            var words = new Words(line, palette);
            switch (line.Key)
            {
                case "object": roots.Add(new ObjectRecipe(bundle, palette).Build(words.Text("a name"), line)); break;
                case "fog":
                    Air().FogColor = words.Color("the colour");
                    Air().FogStart = words.Number("where it begins");
                    Air().FogEnd = words.Number("where it hides everything");
                    if (Air().FogEnd <= Air().FogStart) throw line.Error("the fog must end farther away than it begins");
                    break;
                case "ambient":
                    Air().AmbientSky = words.Color("the light from above");
                    Air().AmbientGround = words.Color("the light from below");
                    break;
                default: throw line.Error("a scene has only objects, fog and ambient");
            }
            words.End();
        }
        if (atmosphere is not null) roots.Add(atmosphere.GameObject);
        return new Scene(name, [.. roots]);

        Atmosphere Air() => atmosphere ??= GameObject.NewTemplate(nameof(Atmosphere)).Add<Atmosphere>();
    }
}
