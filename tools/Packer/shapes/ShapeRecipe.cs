/*
 * Turns recipe lines into one mesh. Build passes each body line to AddBody, and all bodies go into
 * the same ShapeBuilder. For a primitive, AddBody picks a method such as Box or Lathe, which reads
 * its arguments at once and returns an action that adds the geometry later. The remaining words
 * then set placement, surface and bones, and only after that does the action run, once per copy
 * and again for a mirrored side. A "mesh" line instead adds copies of a mesh found in the bundle.
 */
using System.Numerics;
using EbonEngine;

namespace Packer;

/// <summary>Builds a mesh from a recipe: one primitive ("body") per line, in world units and degrees, each with its own colour.</summary>
sealed partial class ShapeRecipe(BundleRecipe bundle, Palette palette, SkeletonRecipe? skeleton, int variant = 0)
{
    const int MaxCells = 512;

    public Mesh Build(string name, SourceLine recipe)
    {
        var shape = new ShapeBuilder();
        foreach (var line in recipe.Children)
        {
            if (line.Key != "submesh") AddBody(shape, line);
            else if (line.Values.Length > 0 || line.Children.Count == 0) throw line.Error("'submesh' stands alone, with its bodies below it");
            else
            {
                shape.BeginSubMesh();
                // A "submesh" nested in another fails, because AddBody has no body with that key.
                foreach (var body in line.Children) AddBody(shape, body);
                // Begins another submesh so that bodies after the block do not join it.
                shape.BeginSubMesh();
            }
        }
        return shape.VertexCount > 0 ? shape.Build(name) : throw recipe.Error("the mesh has no body");
    }

    void AddBody(ShapeBuilder shape, SourceLine line)
    {
        var words = new ArgumentReader(line, palette);
        var placement = new Placement(variant);
        // Boxes and plates start flat, and no option makes them smooth: "flat" can only switch it
        // on.
        var surface = new Surface { Flat = line.Key is "box" or "plate" };
        if (line.Key == "mesh")
        {
            var mesh = (Mesh)bundle.Find(words.Text("the mesh"), typeof(Mesh), line);
            // Placement options must precede "follows" here, as each is read in one pass. End
            // throws on whatever remains.
            while (placement.Take(words)) { }
            var influences = ReadBones(words);
            words.End();
            // Taken before the copies are added, so that skinning starts at the first copy's first
            // vertex.
            int first = shape.VertexCount;
            for (int copy = 0; copy < placement.Copies; copy++) shape.AddMesh(mesh, placement.Of(copy));
            if (skeleton is not null) shape.Skin(first, skeleton, influences);
            return;
        }
        var body = line.Key switch
        {
            "box" => Box(shape, words),
            "ball" => Ball(shape, words),
            "lathe" => Lathe(shape, words),
            "tube" => Tube(shape, words),
            "plate" => Plate(shape, line, words),
            "ground" => Ground(shape, words),
            "card" => Card(shape, words),
            _ => throw line.Error($"there is no body '{line.Key}': box, ball, lathe, tube, plate, ground, card, mesh"),
        };
        List<int>? bones = null;
        bool isMirrored = false;
        // The options may come in any order. Without a skeleton, ReadBones leaves "follows" unread
        // and End throws on it, so bones is set only where a skeleton exists.
        while (words.More)
            if (words.Option("mirrored")) isMirrored = true;
            else if (!placement.Take(words) && !surface.Take(words) && (bones = ReadBones(words)) is null) words.End();   // throws: a word is left

        AddCopies(Matrix4x4.Identity, bones);
        // The mirror is applied after the placement, so it reflects across the mesh's plane x = 0,
        // not the body's own: a copy placed at x = 2 gets its twin at x = -2.
        if (isMirrored) AddCopies(Matrix4x4.CreateScale(-1, 1, 1), bones?.ConvertAll(skeleton!.MirrorOf));

        void AddCopies(Matrix4x4 side, List<int>? influences)
        {
            // Each side has its own start, because the mirrored one may follow other bones.
            int start = shape.VertexCount;
            for (int copy = 0; copy < placement.Copies; copy++)
            {
                int corner = shape.VertexCount;
                int triangle = shape.IndexCount;
                body();
                shape.FinishPrimitive(corner, triangle, placement.Of(copy) * side, surface);
            }
            if (skeleton is not null) shape.Skin(start, skeleton, influences);
        }
    }

    /// <summary>The bones that a primitive is skinned to, if the next option is "follows".</summary>
    List<int>? ReadBones(ArgumentReader words) => skeleton is not null && words.Option("follows") ? skeleton.Take(words) : null;

    /// <summary>Arguments: width, height and depth. The origin is the centre of its bottom face.</summary>
    static Action Box(ShapeBuilder shape, ArgumentReader words)
    {
        var size = words.Triple("the size");
        return () =>
        {
            // Cross(up, right) is the direction in which the face looks: X and Y give -Z. Adding
            // UnitY / 2 puts the bottom at y = 0. For size (2, 4, 6), the first face has its
            // corner at = (0, 0) at (-1, 0, -3).
            foreach (var (right, up) in new[]
            {
                (Vector3.UnitX, Vector3.UnitY), (-Vector3.UnitX, Vector3.UnitY), (Vector3.UnitZ, Vector3.UnitY),
                (-Vector3.UnitZ, Vector3.UnitY), (Vector3.UnitX, Vector3.UnitZ), (Vector3.UnitX, -Vector3.UnitZ),
            })
                shape.AddGrid(1, 1, at => size * (Vector3.Cross(up, right) / 2 + right * (at.X - 0.5f) + up * (at.Y - 0.5f) + Vector3.UnitY / 2));
        };
    }

    /// <summary>Argument: the radius. The origin is its centre.</summary>
    static Action Ball(ShapeBuilder shape, ArgumentReader words)
    {
        float radius = words.Number("the radius");
        int sides = words.Option("sides") ? words.Integer("the number of sides", 3, MaxCells) : 24;
        // Rows run from the lower pole to the upper one. With 3 sides, sides / 2 is 1, and a
        // single row would only join the poles, hence the minimum of 2.
        return () => shape.AddGrid(sides, Math.Max(2, sides / 2), at =>
            Around(at.X, float.SinPi(at.Y) * radius, -float.CosPi(at.Y) * radius));
    }

    /// <summary>
    /// A surface of revolution around the y axis, from pairs of radius and height, bottom first. "corners" makes a roof with straight
    /// sides, and "lift" raises its corners where it is widest.
    /// </summary>
    static Action Lathe(ShapeBuilder shape, ArgumentReader words)
    {
        const int Steps = 4;
        var outline = words.Pairs("the outline", 2);
        if (words.Option("corners"))
        {
            // Each side between corners takes Steps cells, so the limit is divided to keep the
            // grid within MaxCells.
            int corners = words.Integer("the number of corners", 3, MaxCells / Steps);
            float lift = words.Option("lift") ? words.Number("the height") : 0, widest = outline.Max(static step => step.X);
            return () => shape.AddGrid(corners * Steps, outline.Count - 1, at =>
            {
                // Each grid row is one outline point: with three points, at.Y = 0.5 gives index 1.
                // Rounding absorbs float error that a plain cast would turn into the previous
                // index.
                var step = outline[(int)MathF.Round(at.Y * (outline.Count - 1))];
                // From -1 to 1 between two corners.
                float part = (at.X * corners % 1) * 2 - 1;
                // The factor is 1 at a corner and smallest midway, which puts the vertices on a
                // straight side. With 4 corners it is cos 45° = 0.71 in the middle.
                float straight = float.CosPi(1f / corners) / float.CosPi(part / corners);
                // The lift is full at a corner, an eighth halfway from the middle to it, and zero
                // in the middle. At half the widest radius, only a quarter of it remains.
                return Around(at.X, step.X * straight, step.Y + lift * MathF.Pow(step.X / widest, 2) * MathF.Pow(Math.Abs(part), 3));
            });
        }
        int sides = words.Option("sides") ? words.Integer("the number of sides", 3, MaxCells) : 24;
        return () => shape.AddGrid(sides, outline.Count - 1, at =>
        {
            var step = outline[(int)MathF.Round(at.Y * (outline.Count - 1))];
            return Around(at.X, step.X, step.Y);
        });
    }

    /// <summary>An extruded polygon: the thickness, then an outline in the xy plane. It is centred on z = 0.</summary>
    static Action Plate(ShapeBuilder shape, SourceLine line, ArgumentReader words)
    {
        float half = words.Number("the thickness") / 2;
        var outline = words.Pairs("the outline", 3);
        float area = 0;
        for (int i = 0; i < outline.Count; i++)
        {
            var (a, b) = (outline[i], outline[(i + 1) % outline.Count]);
            // Sums twice the signed area, positive for a counter-clockwise outline. The unit
            // square (0,0), (1,0), (1,1), (0,1) gives 2 and is therefore reversed below.
            area += a.X * b.Y - b.X * a.Y;
        }
        if (area == 0) throw line.Error("the outline encloses nothing");
        if (area > 0) outline.Reverse();
        return () =>
        {
            // Negating x flips the turning direction and Reverse restores it, so both faces reach
            // AddFace clockwise. The second callback negates x again to put the face back over the
            // outline.
            var mirrored = outline.Select(static corner => corner with { X = -corner.X }).Reverse().ToArray();
            shape.AddFace(outline.ToArray(), at => new(at, -half));
            shape.AddFace(mirrored, at => new(-at.X, at.Y, half));
            for (int i = 0; i < outline.Count; i++)
            {
                // The modulo joins the last corner to the first, which closes the rim.
                var (a, b) = (outline[i], outline[(i + 1) % outline.Count]);
                shape.AddGrid(1, 1, at => new(Vector2.Lerp(a, b, at.Y), half - 2 * half * at.X));
            }
        };
    }

    /// <summary>An upright quad centred on the origin, with UVs from 0 to 1. Arguments: width and height.</summary>
    static Action Card(ShapeBuilder shape, ArgumentReader words)
    {
        var size = words.Pair("the size");
        return () => shape.AddGrid(1, 1, at => new((at - new Vector2(0.5f)) * size, 0));
    }

    /// <summary>A horizontal grid, optionally with noise hills. Arguments: width and depth.</summary>
    static Action Ground(ShapeBuilder shape, ArgumentReader words)
    {
        var size = words.Pair("the size");
        // "cells" is looked for only before "hills". With the default of one cell, hills can move
        // only the four corners.
        int cells = words.Option("cells") ? words.Integer("the number of cells", 1, MaxCells) : 1;
        float height = 0f;
        float grains = 1f;
        int seed = 0;
        if (words.Option("hills"))
        {
            height = words.Number("the height");
            grains = words.Number("the number of hills");
            seed = words.Integer("the seed", 0, int.MaxValue);
        }
        return () => shape.AddGrid(cells, cells, at =>
            new((at.X - 0.5f) * size.X, height == 0 ? 0 : height * ValueNoise.Fractal(at * grains, seed), (at.Y - 0.5f) * size.Y));
    }

    /// <summary>
    /// Turn 0 points to +z and 0.25 to -x. SinPi and CosPi are exact at whole turns, so turn 1
    /// lands on turn 0 and the seam closes.
    /// </summary>
    static Vector3 Around(float turn, float radius, float height) =>
        new(radius * float.SinPi(-2 * turn), height, radius * float.CosPi(2 * turn));
}
