/*
 * Checks how BuiltinResources finds an asset by a name without an extension, either in files below
 * the package's resources folder or through a registered factory. The test writes its files into
 * the folders that Application.Folders names once the Stage exists, registers two factories, and
 * then loads by name and by type.
 */
using EbonEngine;

namespace Engine.Tests;

public class BuiltinResourceTests
{
    [Fact]
    public void Resources_come_from_the_package_or_the_program_and_are_shared()
    {
        using var stage = new Stage();
        string folder = Directory.CreateDirectory(Path.Combine(Application.Folders.Package, "resources", "Textures")).FullName;
        var picture = new Image(4, 2);
        picture.Pixels.AsSpan().Fill(200);
        File.WriteAllBytes(Path.Combine(folder, "Noise.png"), picture.EncodePng());
        File.WriteAllText(Path.Combine(folder, "Broken.png"), "no picture");
        File.WriteAllText(Path.Combine(folder, "Notes.txt"), "hello");
        File.WriteAllText(Path.Combine(Application.Folders.Package, "secret.txt"), "hidden");
        // The name also belongs to the 4 x 2 file. The width of 4 below shows that the file is
        // preferred to this 1 x 1 texture.
        BuiltinResources.Add("Textures/Noise", () => new Texture(1, 1));
        BuiltinResources.Add("Textures/Made", () => new Texture(8, 8));

        var noise = BuiltinResources.Load<Texture>("Textures/Noise")!;
        Assert.Equal(("Noise", 4, 200), (noise.Name, noise.Width, noise.GetPixels()[0]));
        Assert.Same(noise, BuiltinResources.Load("Textures/Noise"));
        // Destroying the shared texture must not leave the cache with a dead object, so the next
        // load has to give a live one.
        EngineObject.DestroyNow(noise);
        Assert.True(BuiltinResources.Load("Textures/Noise") != null);
        Assert.Equal(8, BuiltinResources.Load<Texture>("Textures/Made")!.Width);
        Assert.Equal("hello", BuiltinResources.Load<TextAsset>("Textures/Notes")!.Text);

        // The file exists but holds text, so asking for a texture gives null.
        Assert.Null(BuiltinResources.Load<Texture>("Textures/Notes"));
        Assert.Null(BuiltinResources.Load("Textures/Missing"));
        Assert.Null(BuiltinResources.Load("../secret"));
        Assert.Single(stage.ErrorsOf(() => Assert.Null(BuiltinResources.Load("Textures/Broken"))));
    }
}
