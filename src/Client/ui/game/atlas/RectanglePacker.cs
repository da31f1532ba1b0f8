using System.Runtime.InteropServices;
using EbonEngine;

namespace Client.GameUI;

/// <summary>Packs rectangles into a bin by the bottom-left rule. Free space is kept as a list of maximal rectangles, which may overlap.</summary>
sealed class RectanglePacker
{
    readonly List<Rect> usedRectangles = [], freeRectangles = [];

    public RectanglePacker(int width, int height) => freeRectangles.Add(new(0, 0, width, height));

    /// <summary>
    /// Packs as many textures as fit into a new one, in order. Starting from the given size, the shorter side is doubled until all fit or it
    /// would exceed the maximum. The padding extrudes each texture's edge pixels, so that its edges are filtered as if it were alone.
    /// </summary>
    /// <param name="rectList">Receives the UV rectangles of the packed textures, without padding.</param>
    public static void PackTextures(out Texture? texture, List<Texture> textures, ref int width, ref int height, int padding, int maxSize, List<Rect> rectList)
    {
        texture = null;
        if (width > maxSize && height > maxSize) return;   // one side alone may be longer
        var places = Place(textures, ref width, ref height, padding, maxSize);

        texture = new Texture(width, height);
        rectList.Clear();
        for (int i = 0; i < places.Count; i++)
        {
            var source = textures[i];
            var place = places[i];
            int x = (int)place.X + padding, y = (int)place.Y + padding;
            texture.SetPixels((int)place.X, (int)place.Y, (int)place.Width, (int)place.Height, Padded(source, padding));
            rectList.Add(new((float)x / width, (float)y / height, (float)source.Width / width, (float)source.Height / height));
        }
        texture.Apply();
    }

    static List<Rect> Place(List<Texture> textures, ref int width, ref int height, int padding, int maxSize)
    {
        while (true)
        {
            var packer = new RectanglePacker(width, height);
            bool allFit = textures.TrueForAll(one => packer.Insert(one.Width + 2 * padding, one.Height + 2 * padding).Height > 0);
            if (allFit || Math.Min(width, height) * 2 > maxSize) return packer.usedRectangles;
            if (width <= height) width *= 2;
            else height *= 2;
        }
    }

    static ReadOnlySpan<byte> Padded(Texture source, int padding)
    {
        int width = source.Width + 2 * padding, height = source.Height + 2 * padding;
        var pixels = source.GetPixels();
        var padded = new Color32[width * height];
        for (int i = 0; i < padded.Length; i++)
        {
            int x = Math.Clamp(i % width - padding, 0, source.Width - 1), y = Math.Clamp(i / width - padding, 0, source.Height - 1);
            padded[i] = source.Format.Read(pixels, y * source.Width + x);
        }
        return MemoryMarshal.AsBytes<Color32>(padded);
    }

    /// <summary>Returns a rectangle of height 0 when there is no room.</summary>
    public Rect Insert(float width, float height)
    {
        var placed = FindPlace((int)width, (int)height);
        if (placed.Height == 0) return placed;
        for (int i = 0, count = freeRectangles.Count; i < count;)
        {
            var free = freeRectangles[i];
            if (!free.Overlaps(placed))
            {
                i++;
                continue;
            }
            freeRectangles.RemoveAt(i);
            count--;
            SplitFreeRect(free, placed);
        }
        PruneFree();
        usedRectangles.Add(placed);
        return placed;
    }

    Rect FindPlace(int width, int height)
    {
        Rect best = default;
        int lowestTop = int.MaxValue;
        foreach (var free in freeRectangles)
        {
            if (free.Width < width || free.Height < height) continue;
            int top = (int)free.Y + height;
            if (top > lowestTop || top == lowestTop && free.X >= best.X) continue;
            lowestTop = top;
            best = new(free.X, free.Y, width, height);
        }
        return best;
    }

    /// <summary>Splits a free rectangle into what remains below, above, left and right of the placed one.</summary>
    void SplitFreeRect(Rect free, Rect placed)
    {
        if (placed.Y > free.Y) freeRectangles.Add(free with { Height = placed.Y - free.Y });
        if (placed.Top < free.Top) freeRectangles.Add(free with { Y = placed.Top, Height = free.Top - placed.Top });
        if (placed.X > free.X) freeRectangles.Add(free with { Width = placed.X - free.X });
        if (placed.Right < free.Right) freeRectangles.Add(free with { X = placed.Right, Width = free.Right - placed.Right });
    }

    /// <summary>Removes free rectangles that are contained in another.</summary>
    void PruneFree()
    {
        for (int i = 0; i < freeRectangles.Count; i++)
        {
            for (int j = i + 1; j < freeRectangles.Count; j++)
            {
                if (IsContainedIn(freeRectangles[i], freeRectangles[j]))
                {
                    freeRectangles.RemoveAt(i--);
                    break;
                }
                if (IsContainedIn(freeRectangles[j], freeRectangles[i])) freeRectangles.RemoveAt(j--);
            }
        }
    }

    static bool IsContainedIn(Rect inner, Rect outer) =>
        inner.X >= outer.X && inner.Y >= outer.Y && inner.Right <= outer.Right && inner.Top <= outer.Top;
}
