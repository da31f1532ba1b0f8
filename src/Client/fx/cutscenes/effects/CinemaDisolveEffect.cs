using EbonEngine;

namespace Client.Cutscenes;

/// <summary>
/// Dissolves the skinned meshes below its object. It changes their shared materials, so every user of those dissolves too, until the
/// component is destroyed.
/// </summary>
sealed partial class CinemaDisolveEffect : ScriptBehaviour
{
    const string ShaderName = "J/ModelEffect/DissolveEffect", MapPath = "Textures/DissolveMap";
    const float StepSeconds = 0.033f, StepsPerSecond = 30;
    static readonly PropertyId ThresholdId = "_DissolveThreshold";

    /// <summary>Has no effect by itself: <see cref="SetArg"/> also sets the pace.</summary>
    [Stored] public float dissolveTime = 1;
    /// <summary>Seconds until the next step. By default the first one waits ten times as long as the others.</summary>
    [Stored] public float timer = 0.33f;
    /// <summary>When none are given, those of the skinned meshes are taken and prepared.</summary>
    [Stored] public Material?[]? materials;
    [Stored] public Color dissolveColorA = new(1, 1, 0, 1), dissolveColorB = new(1, 0, 0.1333f, 1);
    [Stored] public float colorFactorA = 0.04f, flyThreshold = 0.3f, flyFactor = 3;
    [Stored] public int dissovleTexIndex = 3;
    /// <summary>The threshold, from 0 (whole) to above 1 (gone), and what each step adds to it.</summary>
    [Stored] public float dissolveFactor, detla;

    readonly List<(Material Material, Shader Shader)> replacedShaders = [];

    public void SetArg(float dur)
    {
        dissolveTime = dur;
        // Without a duration, the first step dissolves everything.
        detla = dur > 0 ? 1 / (dur * StepsPerSecond) : 2;
    }

    protected override void OnStart()
    {
        if (materials is { Length: > 0 }) return;
        materials = [.. GameObject.GetAllInChildren<SkinnedMeshRenderer>().SelectMany(static skin => skin.SharedMaterials).Distinct()];
        var shader = Shader.Find(ShaderName);
        var map = BuiltinResources.Load<Texture>(MapPath + dissovleTexIndex);
        foreach (var material in materials.OfType<Material>())
        {
            if (material.Shader != shader) replacedShaders.Add((material, material.Shader));
            material.Shader = shader!;
            material.Set("_DissolveMap", map);
            material.Set(ThresholdId, 0f);
            material.Set("_ColorFactorA", colorFactorA);
            material.Set("_FlyThreshold", flyThreshold);
            material.Set("_FlyFactor", flyFactor);
            material.Set("_DissolveColorA", dissolveColorA);
            material.Set("_DissolveColorB", dissolveColorB);
        }
    }

    protected override void OnUpdate()
    {
        timer -= Time.Delta;
        if (timer > 0) return;
        timer = StepSeconds;
        if (dissolveFactor > 1) return;
        dissolveFactor += detla;
        foreach (var material in materials!) material?.Set(ThresholdId, dissolveFactor);
    }

    /// <summary>Shared materials outlive the story, and would stay invisible.</summary>
    protected override void OnDestroyed()
    {
        foreach (var (material, original) in replacedShaders) material.Shader = original;
    }
}
