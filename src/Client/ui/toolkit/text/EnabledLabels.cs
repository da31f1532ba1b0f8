using Client.Core;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// All enabled labels. When a dynamic font rebuilds its texture, their texture coordinates are stale and they print again.
/// Layouts share their buffers, so a rebuild during a layout is handled when that layout ends.
/// </summary>
static class EnabledLabels
{
    static readonly HashSet<UILabel> mList = new(ReferenceEqualityComparer.Instance);
    static readonly List<Font> rebuiltFonts = [];
    static int openLayouts;

    public static void Add(UILabel label) => mList.Add(label);
    public static void Remove(UILabel label) => mList.Remove(label);

    /// <summary>A copy, which stays valid while callbacks enable and disable labels.</summary>
    public static UILabel[] Snapshot() => [.. mList];

    public static bool AnyUses(Material material)
    {
        foreach (var label in mList)
            if (label.Uses(material)) return true;
        return false;
    }

    /// <summary>Begins a layout, which ends with the scope.</summary>
    public static LayoutScope BeginLayout()
    {
        openLayouts++;
        return default;
    }

    public readonly ref struct LayoutScope
    {
        public void Dispose()
        {
            openLayouts--;
            HandleRebuiltFonts();
        }
    }

    public static void OnFontChanged(Font font)
    {
        if (!rebuiltFonts.Contains(font)) rebuiltFonts.Add(font);
        HandleRebuiltFonts();
    }

    static void HandleRebuiltFonts()
    {
        while (rebuiltFonts.Count > 0 && openLayouts == 0)
        {
            var font = rebuiltFonts[0];
            rebuiltFonts.RemoveAt(0);
            JLog.Log("OnFontTextureChanged  OnFontTextureChanged  OnFontTextureChanged {0}", font.Name);
            PrintAgain(font);
        }
    }

    static void PrintAgain(Font font)
    {
        var drawCalls = new HashSet<UIDrawCall>();
        foreach (var label in Snapshot())
        {
            if (label == null || label.trueTypeFont?.Name != font.Name) continue;
            label.RebuildGeometry();
            if (label.drawCall is { } drawCall) drawCalls.Add(drawCall);
        }
        foreach (var drawCall in drawCalls) drawCall.panel.OrNull()?.FillAtOnce(drawCall);
    }
}
