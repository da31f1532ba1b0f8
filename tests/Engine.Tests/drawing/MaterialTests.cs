/*
 * Checks how materials keep their values and how renderers share or copy them. Some tests work on
 * a material alone, through a change of shader, a copy or a destroyed texture. The others go
 * through a renderer, where reading Material makes a private copy and reading SharedMaterial
 * doesn't. Each test opens a Stage before it looks up a shader.
 */
using System.Numerics;
using EbonEngine;

namespace Engine.Tests;

public class MaterialTests
{
    [Fact]
    public void A_material_knows_its_shaders_properties_and_keeps_its_values_when_the_shader_changes()
    {
        using var stage = new Stage();
        var material = new Material(Shader.Find("Lit"));
        Assert.True(material.Has("_Gloss") && !material.Has("_Other"));
        Assert.Equal(0.25f, material.GetFloat("_Gloss"));
        Assert.Equal((Color.White, Texture.White), (material.Color, material.MainTexture));

        // Unlit has no _Gloss, so Has turns false, yet the stored 0.75 is back with Lit. Has goes
        // by the shader and not by the stored values.
        material.Set("_Gloss", 0.75f);
        material.MainTextureOffset = new(0.5f, 0);
        material.MainTextureScale = new(2, 3);
        material.Shader = Shader.Find("Unlit")!;
        Assert.False(material.Has("_Gloss"));
        material.Shader = Shader.Find("Lit")!;
        Assert.Equal(0.75f, material.GetFloat("_Gloss"));
        Assert.Equal((new Vector2(0.5f, 0), new Vector2(2, 3)), (material.MainTextureOffset, material.MainTextureScale));
    }

    [Fact]
    public void A_copy_has_values_of_its_own()
    {
        using var stage = new Stage();
        var material = new Material(Shader.Find("Unlit")) { Name = "Paint", RenderQueue = 2100 };
        material.Set("_Matrix", Matrix4x4.CreateScale(2));
        material.Keywords.Add("GRAY");
        var copy = new Material(material);
        Assert.Equal(("Paint", 2100, true), (copy.Name, copy.Queue, copy.Keywords.Contains("GRAY")));
        Assert.Equal((material.Shader, 2f), (copy.Shader, copy.GetMatrix("_Matrix").M11));

        // Changes to the copy must not show in its source, whose scale stays 2 while the copy has
        // 3.
        copy.Color = Color.Black;
        copy.Set("_Matrix", Matrix4x4.CreateScale(3));
        copy.Keywords.Remove("GRAY");
        Assert.Equal((Color.White, 2f, true), (material.Color, material.GetMatrix("_Matrix").M11, material.Keywords.Contains("GRAY")));

        // CopyFrom replaces and doesn't merge: CLIPPED disappears, GRAY returns and the scale goes
        // from 3 back to 2.
        copy.Keywords.Add("CLIPPED");
        copy.CopyFrom(material);
        Assert.Equal(("GRAY", 2f), (Assert.Single(copy.Keywords), copy.GetMatrix("_Matrix").M11));
    }

    [Fact]
    public void Reading_a_renderers_own_material_copies_it_once_and_leaves_the_shared_list_alone()
    {
        using var stage = new Stage();
        var paint = new Material(Shader.Find("Unlit")) { Name = "Paint", Color = Color.Red };
        Material?[] shared = [paint];
        var renderer = new GameObject().Add<MeshRenderer>();
        renderer.SharedMaterials = shared;

        // The first read puts a copy in place of the shared material, and later reads return that
        // same copy. The array passed in still holds paint, so assigning it again brings paint
        // back.
        var own = renderer.Material;
        Assert.Equal(("Paint (Instance)", paint.Shader, Color.Red), (own!.Name, own.Shader, own.Color));
        Assert.Same(own, renderer.Material);
        Assert.Same(own, renderer.SharedMaterial);
        Assert.Same(paint, shared[0]);
        renderer.SharedMaterials = shared;
        Assert.Same(paint, renderer.SharedMaterial);
    }

    [Theory]
    [InlineData(nameof(Material.Color))]
    [InlineData(nameof(Material.Shader))]
    [InlineData(nameof(Material.RenderQueue))]
    [InlineData(nameof(Material.Keywords))]
    public void Clones_keep_the_look_of_the_original_from_when_they_were_made_and_share_it(string changed)
    {
        using var stage = new Stage();
        var original = new GameObject().Add<MeshRenderer>();
        original.SharedMaterial = new(Shader.Find("Unlit"));
        MeshRenderer Clone() => original.GameObject.Clone().Get<MeshRenderer>()!;
        var own = original.Material!;
        own.Color = Color.Red;
        own.Set("_Place", Matrix4x4.Identity);

        var first = Clone();
        // Setting an equal value must not count as a change: the clones made before and after it
        // still get one common material.
        own.Color = Color.Red;   // the same look
        MeshRenderer[] red = [first, Clone()];
        switch (changed)
        {
            case nameof(Material.Color): own.Color = Color.Green; break;
            case nameof(Material.Shader): own.Shader = Shader.Find("Lit")!; break;
            case nameof(Material.RenderQueue): own.RenderQueue = 2100; break;
            case nameof(Material.Keywords): own.Keywords.Add("GRAY"); break;
        }
        // A clone made after the change has the new look, while the two earlier ones keep the red
        // material they share.
        var other = Clone();
        Assert.Same(red[0].SharedMaterial, red[1].SharedMaterial);
        Assert.Same(own, original.Material);
        Assert.Equal((Color.Red, "Unlit", 2000, 0), Look(red[0].SharedMaterial!));
        Assert.Equal(Look(own), Look(other.SharedMaterial!));
        Assert.NotEqual(Look(own), Look(red[0].SharedMaterial!));

        // Reading Material separates this clone from the other one, which therefore stays red.
        red[0].Material!.Color = Color.Blue;
        Assert.Equal((Color.Red, Color.Blue), (red[1].SharedMaterial!.Color, red[0].SharedMaterial!.Color));

        static (Color, string, int, int) Look(Material material) =>
            (material.Color, material.Shader.Name, material.Queue, material.Keywords.Count());
    }

    [Fact]
    public void A_destroyed_texture_reads_as_null()
    {
        using var stage = new Stage();
        var texture = new Texture(2, 2);
        var material = new Material(Shader.Find("Unlit")) { MainTexture = texture };
        Assert.Same(texture, material.MainTexture);
        // Nothing is assigned to the material here; destroying the texture has to be enough.
        EngineObject.DestroyNow(texture);
        Assert.Null(material.MainTexture);
    }
}
