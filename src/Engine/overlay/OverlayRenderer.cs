/*
 * Each frame, Draw empties two layers and runs the scripts' overlay calls, which come back through
 * the static Overlay class into AddText and AddButton and fill the layers with quads. It then
 * draws the boxes and afterwards the letters, so that text lies on top. Callers give areas from
 * the upper left with y down, while quads and the pointer use pixels from the lower left with y
 * up, so both Add methods flip y. Between frames only the place of the last press, the font and
 * the box material carry meaning.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace EbonEngine;

/// <summary>Collects a frame's overlay and draws it as two meshes: the boxes, then the text.</summary>
sealed class OverlayRenderer
{
    static readonly Color boxColor = new(0.15f, 0.18f, 0.24f, 0.85f), heldColor = new(0.35f, 0.45f, 0.65f, 0.95f);
    static readonly string[] fontFolders = ["/usr/share/fonts", "/usr/local/share/fonts"];

    /// <summary>Quads of one material.</summary>
    sealed class Layer
    {
        readonly List<Vector3> corners = [];
        readonly List<Vector2> uvs = [];
        readonly List<Color> colors = [];
        readonly Mesh mesh = new() { Name = "Overlay" };

        /// <summary>
        /// Corners run lower left, upper left, upper right, lower right. The three lists must grow
        /// in step, because Draw passes them as parallel streams with four entries per quad.
        /// </summary>
        public void Add(Vector2 min, Vector2 max, Vector2 uvMin, Vector2 uvMax, Color color)
        {
            corners.AddRange([new(min, 0), new(min.X, max.Y, 0), new(max, 0), new(max.X, min.Y, 0)]);
            uvs.AddRange([uvMin, new(uvMin.X, uvMax.Y), uvMax, new(uvMax.X, uvMin.Y)]);
            colors.AddRange([color, color, color, color]);
        }

        public void Draw(Material material)
        {
            if (corners.Count == 0) return;
            mesh.SetStream(VertexStream.Position, CollectionsMarshal.AsSpan(corners));
            mesh.SetStream(VertexStream.Uv0, CollectionsMarshal.AsSpan(uvs));
            mesh.SetStream(VertexStream.Color, CollectionsMarshal.AsSpan(colors));
            mesh.SetQuads(corners.Count / 4);
            Drawing.DrawMesh(mesh, Matrix4x4.Identity, material);
        }

        public void Clear()
        {
            corners.Clear();
            uvs.Clear();
            colors.Clear();
        }
    }

    readonly Layer boxes = new(), letters = new();
    Material? plain;
    Vector2 pressedAt;
    /// <summary>
    /// Set by the first search, so that a system without fonts is not scanned and warned about in
    /// every frame.
    /// </summary>
    bool searched;

    public Font? Font
    {
        get
        {
            if (field == null && !searched) field = FindFont();
            return field;
        }
        set;
    }

    public void AddText(Rect area, string text, int size, Color color)
    {
        // Without a font the text is dropped, but buttons still show their box and react.
        if (Font.OrNull() is not { } font) return;
        font.RequestCharacters(text, size);
        // With a screen 1080 high, area.Y 10 and a line of 20, the first baseline is at 1080 - 10
        // - 16 = 1054.
        float line = font.LineHeight(size);
        // The baseline is a fifth of the line height above the bottom of the line.
        var pen = new Vector2(area.X, Screen.Height - area.Y - line * 0.8f);
        foreach (var character in text.EnumerateRunes())
        {
            if (character.Value == '\n') pen = new(area.X, pen.Y - line);
            if (!font.TryGetCharacter(character.Value, size, FontStyle.Normal, out var info)) continue;
            letters.Add(pen + new Vector2(info.Left, info.Bottom), pen + new Vector2(info.Right, info.Top), info.UvBottomLeft, info.UvTopRight, color);
            pen.X += info.Advance;
        }
    }

    public bool AddButton(Rect area, string text, int size)
    {
        var bounds = new Rect(area.X, Screen.Height - area.Y - area.Height, area.Width, area.Height);
        var pointer = Input.MousePosition;
        // Stored before the test below, so that a button looks held from the very frame of the
        // press.
        if (Input.GetMouseButtonDown(0)) pressedAt = pointer;
        // Both points must be inside: dragging off the button cancels the click, and a press begun
        // elsewhere does not count.
        bool isUnder = bounds.Contains(pointer) && bounds.Contains(pressedAt);
        boxes.Add(new(bounds.X, bounds.Y), new(bounds.Right, bounds.Top), Vector2.Zero, Vector2.One, isUnder && Input.GetMouseButton(0) ? heldColor : boxColor);
        float margin = Math.Max(0, (area.Height - (Font?.LineHeight(size) ?? 0)) / 2);
        AddText(area with { X = area.X + margin, Y = area.Y + margin }, text, size, Color.White);
        return isUnder && Input.GetMouseButtonUp(0) && !Input.WasCutOff;
    }

    public void Draw(ScriptList scripts)
    {
        if (!scripts.Handles(Calls.Overlay)) return;
        // Cleared before the scripts run, so quads added outside that run are not drawn.
        boxes.Clear();
        letters.Clear();
        scripts.Run(Calls.Overlay);

        var device = Engine.Current.Device;
        var window = DrawTarget.Whole(null);
        device.SetTarget(window);
        // Maps pixels from the lower left to clip space, on the near plane.
        var toClip = Matrix4x4.CreateScale(2 / window.Area.Width, 2 / window.Area.Height, 1) * Matrix4x4.CreateTranslation(-1, -1, -1);
        CameraView.Current = new(Matrix4x4.Identity, toClip, Vector4.UnitW, CameraView.SizeOf(window.Area));
        boxes.Draw(plain ??= new(Shader.Find("Overlay")) { Name = "Overlay" });
        if (Font.OrNull() is { } font) letters.Draw(font.Material);
    }

    Font? FindFont()
    {
        searched = true;
        // The first folder with a match wins. Within it, false sorts before true, so the preferred
        // file name leads and the rest follow by path.
        foreach (string folder in fontFolders)
        {
            if (!Directory.Exists(folder)) continue;
            // These options skip folders that cannot be read. The font that comes first also has Chinese characters.
            string? file = Directory.EnumerateFiles(folder, "*.tt?", new EnumerationOptions { RecurseSubdirectories = true })
                .OrderBy(path => Path.GetFileName(path) != "wqy-microhei.ttc").ThenBy(path => path, StringComparer.Ordinal).FirstOrDefault();
            if (file is not null) return new("Overlay", File.ReadAllBytes(file));
        }
        Log.Warning("The system has no font for the developers' overlay.");
        return null;
    }
}
