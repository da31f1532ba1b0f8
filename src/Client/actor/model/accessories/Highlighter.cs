using EbonEngine;

namespace Client.Actor;

/// <summary>Outlines a model in a constant or a flashing colour; while both are on, the flashing one shows.</summary>
sealed partial class Highlighter : ScriptBehaviour
{
    readonly List<OutlineHull> hulls = [];

    Color? constant;
    bool flashing;
    Color flashFrom, flashTo;
    /// <summary>Flashes per second.</summary>
    float frequency;

    /// <summary>Outlines these renderers instead of the earlier ones.</summary>
    public void CreateHulls(IEnumerable<Renderer> renderers)
    {
        DestroyHulls();
        foreach (var renderer in renderers) hulls.Add(new(renderer));
    }

    public void ConstantOn(Color color)
    {
        constant = color;
        Enabled = true;
    }

    public void FlashingOn(Color first, Color second, float flashesPerSecond)
    {
        flashing = true;
        flashFrom = first;
        flashTo = second;
        frequency = flashesPerSecond;
        Enabled = true;
    }

    /// <summary>Switching either kind off takes the whole outline away until one is switched on again.</summary>
    public void ConstantOff()
    {
        constant = null;
        flashing = false;
        Enabled = false;
    }

    public void FlashingOff()
    {
        flashing = false;
        Enabled = false;
    }

    protected override void OnLateUpdate()
    {
        float amount = 0.5f - 0.5f * MathF.Cos(Time.UnscaledNow * frequency * MathF.Tau);
        var color = flashing ? Color.Lerp(flashFrom, flashTo, amount) : constant ?? Color.Clear;
        foreach (var hull in hulls) hull.Follow(color);
    }

    protected override void OnDisabled()
    {
        foreach (var hull in hulls) hull.Hide();
    }

    protected override void OnDestroyed() => DestroyHulls();

    void DestroyHulls()
    {
        foreach (var hull in hulls) hull.Destroy();
        hulls.Clear();
    }
}
