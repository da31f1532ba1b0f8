/*
 * Draws three groups of clipped panels side by side: nested ones with a rotated region, one with
 * soft edges and one masked by a ring texture. Region makes a panel that clips to a rectangle
 * around its own origin, and Cover fills it with stripes larger than the region, so whatever is
 * cut off shows that clipping works.
 */
using System.Numerics;
using Client.Toolkit;
using EbonEngine;
using Clipping = Client.Toolkit.UIDrawCall.Clipping;

namespace Pictures;

partial class Gallery
{
    /// <summary>Panel clipping: nested and rotated regions, soft edges, and a texture mask.</summary>
    static void Clips()
    {
        var root = PentoTools.CreateUI(false).GameObject;
        root.Get<UIRoot>()!.manualHeight = 720;
        var camera = root.Transform.Find("Camera")!.Get<Camera>()!;
        camera.Clear = ClearMode.Color;
        camera.Background = new(0.93f, 0.90f, 0.83f);
        Color red = new(0.75f, 0.3f, 0.2f);
        Color blue = new(0.2f, 0.35f, 0.5f);
        Color green = new(0.35f, 0.55f, 0.35f);

        var outer = Region(root, new(-420, 0), new(360, 500), default);
        Cover(outer, blue);
        // Nested under outer, and inner under this one, so the rotation carries over to inner and
        // each region is further limited by those around it.
        var turned = Region(outer.GameObject, new(40, 40), new(300, 300), default);
        turned.Transform.LocalEulerAngles = new(0, 0, 30);
        Cover(turned, red);
        var inner = Region(turned.GameObject, new(0, -80), new(200, 200), new(12, 12));
        Cover(inner, green);

        var soft = Region(root, new(0, 0), new(360, 500), new(60, 120));
        Cover(soft, blue);

        var masked = Region(root, new(420, 0), new(360, 360), default);
        // Replaces the soft clipping that Region has set.
        masked.clipping = Clipping.TextureMask;
        masked.clipTexture = Ring(128);
        Cover(masked, red);
    }

    static UIPanel Region(GameObject parent, Vector2 position, Vector2 size, Vector2 softness)
    {
        var panel = PentoTools.AddChild<UIPanel>(parent);
        panel.Transform.LocalPosition = new(position, 0);
        panel.clipping = Clipping.SoftClip;
        panel.baseClipRegion = new(0, 0, size.X, size.Y);
        panel.clipSoftness = softness;
        // The parent must carry a UIPanel itself. One more than its depth puts nested panels above
        // it: outer, turned and inner rise by one each.
        panel.depth = parent.Get<UIPanel>()!.depth + 1;
        return panel;
    }

    /// <summary>Stripes that extend far beyond the clip region.</summary>
    static void Cover(UIPanel panel, Color color)
    {
        // Forty stripes, 30 apart and 30 high, cover y from -615 to 585 without gaps, while the
        // largest region is 360 by 500. An odd negative i leaves a remainder of -1, which also
        // counts as the lighter colour.
        for (int i = -20; i < 20; i++)
        {
            var stripe = PentoTools.AddChild<UITexture>(panel.GameObject);
            stripe.mainTexture = PentoTools.SpriteTexture;
            stripe.color = i % 2 == 0 ? color : Color.Lerp(color, Color.White, 0.3f);
            (stripe.width, stripe.height) = (900, 30);
            stripe.Transform.LocalPosition = new(0, i * 30, 0);
        }
    }

    static Texture Ring(int size)
    {
        var ring = new Texture(size, size) { Name = "Ring", Wrap = WrapMode.Clamp };
        var pixels = new Color32[size * size];
        for (int i = 0; i < pixels.Length; i++)
        {
            // The distance from the centre as a share of the size, measured at pixel centres. The
            // ring is opaque between 0.2 and 0.5, which is 25.6 to 64 pixels for a size of 128;
            // multiplying by the size makes each edge fade within one pixel.
            float distance = Vector2.Distance(new(i % size + 0.5f, i / size + 0.5f), new(size / 2f)) / size;
            pixels[i] = new Color(1, 1, 1, Math.Clamp(Math.Min(0.5f - distance, distance - 0.2f) * size, 0, 1));
        }
        ring.SetPixels(System.Runtime.InteropServices.MemoryMarshal.AsBytes<Color32>(pixels));
        return ring;
    }
}
