using SkiaSharp;

namespace Packer;

/// <summary>Seamless patterns of many small shapes, for grass, gravel, paving and planks.</summary>
static class Patterns
{
    /// <summary>"specks COUNT W H COLOR": ovals at random positions.</summary>
    public static void Specks(SKCanvas canvas, SKRectI area, ArgumentReader words)
    {
        int count = words.Integer("the number of specks", 1, 100_000);
        var size = words.Pair("the size");
        var style = new Style(words);
        for (int i = 0; i < count; i++)
        {
            var (width, height) = (size.X * (0.6f + 0.8f * style.Random(i, 1)), size.Y * (0.6f + 0.8f * style.Random(i, 2)));
            style.Draw(canvas, area, SKRect.Create(area.Width * style.Random(i, 3), area.Height * style.Random(i, 4), width, height),
                new(width / 2, height / 2), i);
        }
    }

    /// <summary>"stones COLUMNS ROWS COLOR": rows of stones of uneven width, each row shifted against the one before.</summary>
    public static void Stones(SKCanvas canvas, SKRectI area, ArgumentReader words)
    {
        int columns = words.Integer("the number of columns", 1, 256), rows = words.Integer("the number of rows", 1, 256);
        var style = new Style(words);
        float width = (float)area.Width / columns, height = (float)area.Height / rows;
        for (int row = 0; row < rows; row++)
            for (int column = 0; column < columns; column++)
            {
                var stone = new SKRect(JointAt(column, row), row * height, JointAt(column + 1, row), (row + 1) * height);
                stone.Inflate(-style.Gap / 2, -style.Gap / 2);
                style.Draw(canvas, area, stone, new(style.Round, style.Round), row * columns + column);
            }

        float JointAt(int column, int row) => (column + row % 2 * 0.5f + (style.Random(row * columns + column % columns, 1) - 0.5f) * 0.4f) * width;
    }

    sealed class Style
    {
        readonly SKColor color;
        readonly float varied;
        readonly int seed;

        public float Gap { get; } = 1.5f;
        public float Round { get; }

        public Style(ArgumentReader words)
        {
            color = PictureRecipe.ToSkia(words.Color("the colour"));
            while (words.More)
                if (words.Option("varied")) varied = words.Number("the part");
                else if (words.Option("seed")) seed = words.Integer("the seed", 0, int.MaxValue);
                else if (words.Option("gap")) Gap = words.Number("the gap");
                else if (words.Option("round")) Round = words.Number("the radius");
                else words.End();
        }

        public float Random(int shape, int draw) => ValueNoise.Random(shape, draw, seed);

        /// <summary>A shape that crosses an edge wraps around to the opposite one.</summary>
        public void Draw(SKCanvas canvas, SKRectI area, SKRect shape, SKSize radii, int number)
        {
            float lightness = 1 + varied * (2 * Random(number, 0) - 1);
            using var paint = new SKPaint { IsAntialias = true, Color = new(Lit(color.Red), Lit(color.Green), Lit(color.Blue), color.Alpha) };
            // All begin inside the area, except that a row's first stone may begin to the left of it.
            for (int y = -1; y <= 0; y++)
                for (int x = -1; x <= 1; x++)
                    canvas.DrawRoundRect(SKRect.Create(shape.Left + x * area.Width, shape.Top + y * area.Height, shape.Width, shape.Height), radii, paint);

            byte Lit(byte channel) => (byte)Math.Clamp(channel * lightness, 0, 255);
        }
    }
}
