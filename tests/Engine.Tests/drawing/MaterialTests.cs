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

        copy.Color = Color.Black;
        copy.Set("_Matrix", Matrix4x4.CreateScale(3));
        copy.Keywords.Remove("GRAY");
        Assert.Equal((Color.White, 2f, true), (material.Color, material.GetMatrix("_Matrix").M11, material.Keywords.Contains("GRAY")));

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

        var own = renderer.Material;
        Assert.Equal(("Paint (Instance)", paint.Shader, Color.Red), (own!.Name, own.Shader, own.Color));
        Assert.Same(own, renderer.Material);
        Assert.Same(own, renderer.SharedMaterial);
        Assert.Same(paint, shared[0]);
        renderer.SharedMaterials = shared;
        Assert.Same(paint, renderer.SharedMaterial);
    }

    [Fact]
    public void A_destroyed_texture_reads_as_null()
    {
        using var stage = new Stage();
        var texture = new Texture(2, 2);
        var material = new Material(Shader.Find("Unlit")) { MainTexture = texture };
        Assert.Same(texture, material.MainTexture);
        EngineObject.DestroyNow(texture);
        Assert.Null(material.MainTexture);
    }
}
