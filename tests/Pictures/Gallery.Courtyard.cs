/*
 * Builds a scene whose floor shadows are computed on the CPU while a projector adds coloured light
 * at run time. Courtyard first places the columns and records their positions, then hands those
 * positions to LightAt, which is evaluated for each texel of the floor's light map. Pane paints
 * the window picture that the projector's material throws through ProjectorShader. CourtyardNotes
 * is added last and switches the projector from its overlay button.
 */
using System.Numerics;
using EbonEngine;
using static Pictures.Props;

namespace Pictures;

partial class Gallery
{
    /// <summary>
    /// Blending is additive, so a point outside the projector's unit box returns zero and leaves
    /// the surface as it was. Inside, the light weakens with depth: at place.z = 1 half of it is
    /// left.
    /// </summary>
    const string ProjectorShader = """
        shader "Thrown Light"
        queue transparent
        property _MainTex texture black
        property _Projector matrix
        blend 1 1
        depthWrite off

        both
            varying vec4 at;

        vertex
            void main()
            {
                gl_Position = toClip(inPosition);
                at = _Projector * vec4(toWorld(inPosition), 1.0);
            }

        fragment
            void main()
            {
                vec3 place = at.xyz / at.w;
                bool inside = all(lessThan(abs(place - 0.5), vec3(0.5)));
                outColor = inside ? texture(_MainTex, place.xy) * (1.0 - place.z * 0.5) : vec4(0.0);
            }
        """;

    /// <summary>
    /// Horizontal direction from a floor point to the sun. It has to agree with the sun's yaw of
    /// 127 degrees in Courtyard: (-sin 127, -cos 127) is about (-0.80, 0.60). If one changes
    /// without the other, the baked shadows no longer match the lighting.
    /// </summary>
    static readonly Vector2 towardsSun = Vector2.Normalize(new(-0.8f, 0.6f));

    /// <summary>
    /// Statically batched columns in one draw call, their shadows baked into the floor's light map, and a projector that casts a
    /// stained-glass window on both. A debug overlay shows a label and a button.
    /// </summary>
    static void Courtyard()
    {
        AddCamera(new(-1.5f, 5.2f, -9.5f), new(25, 8, 0), sky).FieldOfView = 45;
        AddSun(new(38, 127, 0), new(1, 0.92f, 0.78f), 0.9f);
        RenderSettings.FogColor = sky;
        RenderSettings.FogStart = 14;
        RenderSettings.FogEnd = 42;

        var columns = new GameObject("Columns");
        var stone = Paint("Lit", new(0.88f, 0.84f, 0.76f));
        var places = new List<Vector2>();
        var cube = Mesh.CreateCube();
        var sphere = Mesh.CreateSphere();
        for (int i = 0; i < 8; i++)
        {
            // Two columns per row: i = 5 gives x = 1 * 5 - 2.5 = 2.5 and, by integer division, z =
            // 2 * 3.2 - 3 = 3.4.
            var position = new Vector2(i % 2 * 5 - 2.5f, i / 2 * 3.2f - 3);
            places.Add(position);
            AddPart(cube, new(position.X, 1.3f, position.Y), new(0.55f, 2.6f, 0.55f));
            AddPart(cube, new(position.X, 0.12f, position.Y), new(0.9f, 0.24f, 0.9f));
            AddPart(sphere, new(position.X, 2.85f, position.Y), new(0.75f));
        }
        // Runs after the loop, because the parts must already be children of the columns object to
        // be combined.
        StaticParts.Combine(columns);

        var floor = Add(Mesh.CreatePlane(), Paint("Lit", new(0.86f, 0.80f, 0.72f)), Vector3.Zero, new(2.4f, 1, 2.4f)).Get<MeshRenderer>()!;
        var mesh = floor.Get<MeshFilter>()!.Mesh!;
        // The floor's first texture coordinates are copied to the second set, so the light map
        // covers the plane exactly once.
        mesh.SetStream(VertexStream.Uv1, mesh.GetStream<Vector2>(VertexStream.Uv0));
        // Turns 0..1 picture coordinates into floor positions from -12 to 12, the extent of the
        // plane at scale 2.4. A new floor scale needs new numbers here.
        RenderSettings.LightMaps = [Draw(512, (x, y) => LightAt(new(x * 24 - 12, y * 24 - 12), places))];
        floor.LightMapIndex = 0;

        var window = new GameObject("Window").Add<Projector>();
        window.Transform.Position = new(-7, 7, 1);
        window.Transform.EulerAngles = new(48, 100, 0);
        window.FieldOfView = 26;
        window.Near = 1;
        window.Far = 22;
        // The result is dropped because the next line asks for the shader by its declared name, so
        // parsing has to come first.
        Shader.Parse(ProjectorShader, "thrown light");
        window.Material = Paint("Thrown Light", Color.White, Draw(256, Pane));
        new GameObject("Notes").Add<CourtyardNotes>();

        // Shares one material among the parts, which lets them merge into a single draw.
        void AddPart(Mesh mesh, Vector3 position, Vector3 scale) => Add(mesh, stone, position, scale).Transform.SetParent(columns.Transform);
    }

    /// <summary>The light map's colour: warm in the sun, bluish in the columns' shadows, which soften with distance.</summary>
    static Color LightAt(Vector2 position, List<Vector2> columns)
    {
        float light = 1;
        foreach (var column in columns)
        {
            // Splits the offset to the column into the distance towards the sun and the distance
            // sideways from the shadow's axis.
            float behind = Vector2.Dot(column - position, towardsSun), aside = MathF.Abs(Vector2.Dot(column - position, new(-towardsSun.Y, towardsSun.X)));
            if (behind is < 0 or > 4) continue;
            float softness = 0.08f + behind * 0.09f;
            // The darkest shadow wins, so overlapping ones don't add up. The edge is half lit at
            // 0.38 sideways. From 3 units on, the added term lifts the shadow, and at 4 it reaches
            // full light, so the cut-off above leaves no seam.
            light = Math.Min(light, Math.Clamp((aside - 0.38f) / softness + 0.5f, 0, 1) + Math.Max(0, behind - 3));
        }
        return Color.Lerp(new(0.50f, 0.54f, 0.68f), new(1.05f, 0.98f, 0.88f), light);
    }

    /// <summary>A round window of coloured panes with lead between them.</summary>
    static Color Pane(float x, float y)
    {
        var from = new Vector2(x, y) - new Vector2(0.5f);
        // The distance is 1 at the middle of each picture edge. The angle becomes 4 to 12, one
        // unit per sector, and stays positive so that it can index the panes.
        float away = from.Length() * 2, around = MathF.Atan2(from.Y, from.X) / MathF.Tau * 8 + 8;
        // Lead lies at the rim, on the ring at 0.45 and on the spokes outside it. Dividing by the
        // distance keeps the spokes equally wide from ring to rim.
        bool isLead = away > 0.95f || MathF.Abs(away - 0.45f) < 0.03f || away > 0.45f && MathF.Abs(around - MathF.Round(around)) < 0.06f / away;
        if (isLead) return new(0, 0, 0, 0);
        Color[] panes = [new(0.55f, 0.16f, 0.12f), new(0.50f, 0.36f, 0.08f), new(0.10f, 0.34f, 0.45f), new(0.14f, 0.40f, 0.20f)];
        // Eight sectors share four colours: an angle value of 9.5 gives 9 % 4 = 1, the second
        // pane.
        return away < 0.45f ? new(0.55f, 0.45f, 0.22f) : panes[(int)around % 4];
    }
}

/// <summary>The courtyard's debug overlay.</summary>
public sealed partial class CourtyardNotes : ScriptBehaviour
{
    bool dark;

    protected override void OnOverlay()
    {
        // The text is fixed: 8 columns of 3 parts. Change it together with the loop in Courtyard.
        Overlay.Label(new(16, 14, 300, 30), "24 parts, one draw", 20, new(0.15f, 0.16f, 0.22f));
        if (!Overlay.Button(new(16, 46, 110, 30), dark ? "Light on" : "Light off")) return;
        dark = !dark;
        foreach (var window in GameObject.FindAll<Projector>()) window.Enabled = !dark;
    }
}
