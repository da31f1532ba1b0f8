using System.Runtime.InteropServices;
using Client.Res;
using EbonEngine;

namespace Client.Diag;

/// <summary>
/// A button that paints every renderer with a texture whose mipmap levels have different colours, and that puts the
/// materials back when pressed again. Disabling the component only hides the button.
/// </summary>
sealed partial class MipmapVisualization : ScriptBehaviour
{
    const int TextureSize = 4096;
    const string MaterialName = "Mipmap view";

    /// <summary>From the 4096-pixel level down; the smaller levels are black.</summary>
    static readonly Color32[] levelColors =
    [
        new(255, 0, 255), new(255, 235, 4), new(0, 0, 255), new(0, 255, 0), new(255, 0, 0), new(255, 255, 255), new(0, 255, 255), new(128, 128, 128),
    ];

    readonly List<(Renderer Renderer, Material?[] Materials)> m_BackupMaterials = [];
    Texture? m_MipmapVisTex;
    Material? m_ExampleMaterial;
    bool m_FullReplace;

    protected override void OnStart()
    {
        m_MipmapVisTex = CreateTexture();
        m_ExampleMaterial = new(ShaderManager.Instance.FindShader("J/Character/Unlit/Texture")) { Name = MaterialName };
    }

    protected override void OnOverlay()
    {
        Overlay.Label(new(10, 10, 250, 30), "Mipmap Visualization Demo");
        if (Overlay.Button(new(10, 45, 180, 30), m_FullReplace ? "Replace Single" : "Replace All")) Toggle();
    }

    protected override void OnDestroyed()
    {
        Restore();
        DestroyNow(m_ExampleMaterial);
        DestroyNow(m_MipmapVisTex);
    }

    internal void Toggle()
    {
        if (m_FullReplace) Restore();
        else Replace();
        m_FullReplace = !m_FullReplace;
    }

    void Replace()
    {
        m_ExampleMaterial!.MainTexture = m_MipmapVisTex;
        foreach (var renderer in GameObject.FindAll<Renderer>())
        {
            m_BackupMaterials.Add((renderer, [.. renderer.SharedMaterials]));
            renderer.SharedMaterials = Array.ConvertAll(renderer.SharedMaterials, _ => m_ExampleMaterial);
        }
    }

    /// <summary>A slot that has been given another material meanwhile, such as that of a pooled UI draw call, keeps it.</summary>
    void Restore()
    {
        foreach (var (renderer, saved) in m_BackupMaterials)
            if (renderer != null)
                renderer.SharedMaterials = [.. renderer.SharedMaterials.Select((current, slot) => IsPainted(current)
                    ? saved.ElementAtOrDefault(slot) : current)];
        m_BackupMaterials.Clear();
    }

    /// <summary>Compares by name, which also matches a renderer's own copy of the material.</summary>
    static bool IsPainted(Material? material) => material != null && material.Name.StartsWith(MaterialName, StringComparison.Ordinal);

    static Texture CreateTexture()
    {
        var texture = new Texture(TextureSize, TextureSize, TextureFormat.Rgb24, mipmaps: true) { Name = "Mipmap levels" };
        for (int level = 0; level < texture.LevelCount; level++)
        {
            var color = level < levelColors.Length ? levelColors[level] : new(0, 0, 0);
            MemoryMarshal.Cast<byte, Rgb>(texture.GetPixels(level)).Fill(new(color.R, color.G, color.B));
        }
        texture.Apply(dropPixels: true);
        return texture;
    }

    readonly record struct Rgb(byte R, byte G, byte B);
}
