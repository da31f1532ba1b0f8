using Silk.NET.OpenGL;

namespace EbonEngine;

/// <summary>The compiled variants of one pass, by keyword mask. Null marks one that failed to compile.</summary>
sealed class GlVariants(GlResource.DeletionQueue deletions) : GlResource(deletions)
{
    readonly Dictionary<ulong, GlProgram?> programs = [];

    public void Add(ulong variant, GlProgram? program) => programs[variant] = program;
    public bool TryGet(ulong variant, out GlProgram? program) => programs.TryGetValue(variant, out program);

    protected override void Delete(GL gl)
    {
        foreach (var program in programs.Values)
            if (program is not null) gl.DeleteProgram(program.Handle);
    }
}
