/*
 * Feeds shader text to the parser and checks the error messages, the pass states and the generated
 * GLSL. Settings start at the left margin and indented lines are GLSL, so the whitespace in the
 * test strings matters. Parsed shaders are afterwards found by name, which the variant and
 * fallback tests rely on; the last test goes further and reads the draws a Stage records to see
 * which shader was chosen.
 */
using EbonEngine;

namespace Engine.Tests;

/// <summary>The shader parser, without a graphics device.</summary>
public class ShaderTests
{
    /// <summary>
    /// The raw string loses the indentation of its closing quotes, so the headings start in the
    /// first column and the GLSL lines keep four spaces. It ends without a line break, so text
    /// appended to it must begin with one.
    /// </summary>
    const string Minimal = """
        shader "Test"
        vertex
            void main() { gl_Position = toClip(inPosition); }
        fragment
            void main() { outColor = vec4(1.0); }
        """;

    [Theory]
    [InlineData("shader \"A\"\nblnd 0 1", "a.shader(2): 'blnd' is no setting of a shader.")]
    [InlineData("shader \"A\"\n\nblend source.a", "a.shader(3): 'blend' lacks a value.")]
    [InlineData("shader \"A\"\ncull sideways", "a.shader(2): 'sideways' is not known here.")]
    [InlineData("shader \"A\"\nproperty _X colour 1 1 1", "a.shader(2): 'colour' is no type of a property: texture, color, vector, float or matrix.")]
    [InlineData("shader \"A\"\n    float x;", "a.shader(2): GLSL needs a heading: both, vertex or fragment.")]
    [InlineData("shader \"A\"\nboth\n    #include \"no.glsl\"", "a.shader(3): there is no 'no.glsl' to include.")]
    [InlineData("queue solid\ncull off", "a.shader(1): the shader has no name.")]
    public void A_syntax_error_names_file_and_line(string text, string message)
    {
        using var stage = new Stage();
        Assert.Equal(message, Assert.Throws<FormatException>(() => Shader.Parse(text, "a.shader")).Message);
    }

    [Fact]
    public void A_pass_inherits_the_settings_before_the_first_pass()
    {
        using var stage = new Stage();
        var shader = Shader.Parse("""
            shader "Two passes"
            queue transparent 5
            property _Mode float 10
            blend source.a [_Mode]
            cull off
            pass First
            depthWrite off
            pass Second
            cull front
            mask rgb
            stencil reference 3 test equal pass replace
            """, "two.shader");

        // The named queue stands for 3000, to which the 5 is added.
        Assert.Equal(3005, shader.Queue);
        Assert.Equal(["First", "Second"], shader.Passes.Select(p => p.Name));
        var (first, second) = (shader.Passes[0].State, shader.Passes[1].State);
        Assert.Equal(new StateValue((int)BlendFactor.SourceAlpha), first[(int)PassState.BlendSource]);
        // A property in brackets stays a reference: the state holds the name with the number 0,
        // not the property's default of 10.
        Assert.Equal(new StateValue(0, "_Mode"), second[(int)PassState.BlendTarget]);
        Assert.Equal(((int)CullMode.Off, 0, 15),
            (first[(int)PassState.Cull].Number, first[(int)PassState.DepthWrite].Number, first[(int)PassState.ColorMask].Number));
        // The first pass's depthWrite off must not carry over, so the second has 1 again. Its mask
        // without alpha is 15 - 1 = 14.
        Assert.Equal(((int)CullMode.Front, 1, 14),
            (second[(int)PassState.Cull].Number, second[(int)PassState.DepthWrite].Number, second[(int)PassState.ColorMask].Number));
        Assert.Equal((3, (int)Comparison.Equal, (int)StencilAction.Replace),
            (second[(int)PassState.StencilReference].Number, second[(int)PassState.StencilTest].Number, second[(int)PassState.StencilPass].Number));
    }

    [Fact]
    public void One_file_defines_several_shaders_that_differ_by_their_defines()
    {
        using var stage = new Stage();
        stage.Engine.Shaders.Add(Minimal + "\nvariant \"Hidden/Test 2\" CLIP=2", "test.shader");

        Assert.DoesNotContain("CLIP", Shader.Find("Test")!.Passes[0].Fragment);
        // The variant reuses the text under its own name, and CLIP=2 becomes a define there, while
        // the base shader stays without it.
        Assert.Contains("#define CLIP 2\n", Shader.Find("Hidden/Test 2")!.Passes[0].Fragment);
        Assert.Null(Shader.Find("Hidden/Test 3"));
    }

    [Fact]
    public void A_shader_above_the_detail_limit_is_replaced_by_its_fallback()
    {
        using var stage = new Stage();
        var rich = Shader.Parse("shader \"Rich\"\ndetail 300\nfallback \"Poor\"", "rich.shader");
        // The result is not kept, since the fallback is looked up by its name.
        Shader.Parse("shader \"Poor\"\ndetail 100", "poor.shader");
        new GameObject().Add<Camera>();
        var body = new GameObject();
        body.Transform.Position = new(0, 0, 5);
        body.Add<MeshFilter>().Mesh = Mesh.CreateCube();
        body.Add<MeshRenderer>().SharedMaterial = new Material(rich);

        // A limit equal to the shader's detail still admits it. Below, either limit alone, 200 on
        // the shader or 150 for all, is enough to switch to the fallback with its detail of 100.
        rich.MaxDetail = 300;
        Shader.MaxDetailOfAll = 300;
        Assert.Equal("Rich", DrawnWith());
        rich.MaxDetail = 200;
        Assert.Equal("Poor", DrawnWith());
        rich.MaxDetail = int.MaxValue;
        Shader.MaxDetailOfAll = 150;
        Assert.Equal("Poor", DrawnWith());

        // The choice shows only in a drawn frame, so a step is made after the limits change; the
        // first draw belongs to the only body.
        string DrawnWith()
        {
            stage.Step();
            return stage.Draws[0].Call.Shader.Name;
        }
    }
}
