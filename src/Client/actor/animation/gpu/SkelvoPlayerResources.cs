using System.Numerics;
using Client.Toolkit;
using EbonEngine;

namespace Client.Actor;

/// <summary>
/// What all players of one animation share: the texture, the materials and the clock of looping clips. That is why they
/// are drawn in one call.
/// </summary>
public sealed class SkelvoPlayerResources
{
    public enum MaterialState { RootOff_BlendOff, RootOff_BlendOn_CrossFadeRootOff, Extend, Count }

    const string PlainKeyword = "ROOTOFF_BLENDOFF", CrossFadeKeyword = "ROOTOFF_BLENDON_CROSSFADEROOTOFF";
    const int PlayerIncrement = 100;

    static readonly PropertyId TextureId = "_Skelvo_TextureMatrix", SizeId = "_Skelvo_TextureSize_NumPixelsPerFrame";

    public readonly SkelvoAnimation anim;
    public readonly Mesh mesh;
    public readonly Texture texture;
    internal readonly SkelvoBetterList<SkelvoPlayerBehaviour> players = new(PlayerIncrement);

    readonly SkelvoMaterial[] mtrls;
    /// <summary>The extended state's own material, kept while <see cref="ReplaceExtendMat"/> has substituted a caller's.</summary>
    readonly Material ownExtend;
    readonly SkelvoExecuteOncePerFrame executeOncePerFrame = new();

    /// <summary>The clock of looping clips, in seconds.</summary>
    public double time { get; private set; }

    internal SkelvoPlayerResources(SkelvoAnimation anim, Mesh mesh, Material source, Texture texture)
    {
        this.anim = anim;
        this.mesh = mesh;
        this.texture = texture;
        var shader = ResCommon.FindShader(source.Shader.Name) ?? source.Shader;
        ownExtend = Copy("Extend", PlainKeyword);
        mtrls = [new() { material = Copy(PlainKeyword, PlainKeyword) }, new() { material = Copy(CrossFadeKeyword, CrossFadeKeyword) },
            new() { material = ownExtend }];

        Material Copy(string name, string keyword)
        {
            var copy = new Material(source) { Name = name, Shader = shader };
            copy.Keywords.Remove(PlainKeyword);
            copy.Keywords.Remove(CrossFadeKeyword);
            copy.Keywords.Add(keyword);
            SetTexture(copy.Properties);
            return copy;
        }
    }

    public SkelvoMaterial GetMaterial(MaterialState state) => mtrls[(int)state];

    /// <summary>The caller keeps ownership: the material is not destroyed with these resources.</summary>
    internal void ReplaceExtendMat(Material? material)
    {
        var used = material.OrNull() ?? ownExtend;
        GetMaterial(MaterialState.Extend).material = used;
        SetTexture(used.Properties);
    }

    internal void AdvanceClock(float seconds)
    {
        if (executeOncePerFrame.TryEnter()) time += seconds;
    }

    /// <summary>Sets the texture again, once per frame: the material's values may have been replaced.</summary>
    internal void Refresh(SkelvoMaterial state)
    {
        if (state.executeOncePerFrame.TryEnter() && state.material != null) SetTexture(state.material.Properties);
    }

    internal void SetTexture(PropertySet values)
    {
        values.Set(TextureId, texture);
        values.Set(SizeId, new Vector4(anim.textureWidth, anim.textureHeight, anim.PixelsPerFrame, 0));
    }

    internal void Destroy()
    {
        GetMaterial(MaterialState.Extend).material = ownExtend;
        foreach (var state in mtrls) state.Destroy();
        EngineObject.Destroy(texture);
    }
}
