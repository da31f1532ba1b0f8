/*
 * Builds one shader variant and feeds its uniforms and textures from property sets. The
 * constructor turns the variant bits into #define lines ahead of both stages, links them, and has
 * FindUniforms list the active uniforms and give each sampler a texture unit. Apply runs for a
 * draw: it looks values up through Holder only if a set or its version has changed, but binds the
 * textures each time. Uniform values belong to the OpenGL program, which is why the cache lives
 * here and Apply needs the program in use.
 */
using System.Numerics;
using System.Text.RegularExpressions;
using Silk.NET.OpenGL;

namespace EbonEngine;

/// <summary>One compiled variant of a shader pass, with a cache of the uniform values last set.</summary>
sealed unsafe partial class GlProgram
{
    /// <summary>
    /// IsPlacement marks names ending in "_place", which get (1, 1, 0, 0) when no set has a value.
    /// </summary>
    readonly record struct Uniform(PropertyId Id, int Location, UniformType Type, bool IsPlacement);

    /// <summary>
    /// Its index in the array is its texture unit. SizeLocation is -1 if the shader reads no
    /// NAME_size; Size is the value last sent there.
    /// </summary>
    struct Sampler
    {
        public PropertyId Id;
        public int SizeLocation;
        /// <summary>Weak, so that the cache does not keep a texture alive.</summary>
        public WeakReference<Texture> Texture;
        public Vector2 Size;
    }

    /// <summary>The variant bits above the 32 keyword bits.</summary>
    public const ulong WithLightMap = 1ul << 32, WithInstanceProperties = 1ul << 33;
    /// <summary>
    /// The bits from here up hold a number, not flags: a variant with 4 in them defines BONES as 4.
    /// </summary>
    public const int BonesShift = 34;
    /// <summary>The number of fragment texture units that OpenGL guarantees.</summary>
    const int MaxTextures = 16;

    static readonly PropertyId lightMapId = "_LightMap";

    readonly GL gl;
    readonly Uniform[] uniforms;
    readonly Sampler[] samplers;
    /// <summary>Of <c>_IsTransparent</c>; -1 in a shader that does not read it.</summary>
    readonly int transparency;
    /// <summary>The versions of the sets whose values the uniforms have. No two sets share a version.</summary>
    (int Material, int Overrides, int Globals, PropertySet Defaults) applied;

    public GlProgram(GL gl, Shader shader, ShaderPass pass, string head, ulong variant)
    {
        this.gl = gl;
        // Keyword i owns bit i, so variant bits 101 define the first and third keywords.
        for (int i = 0; i < shader.Keywords.Count; i++)
            if ((variant & 1ul << i) != 0) head += $"#define {shader.Keywords[i]}\n";
        if (variant >> BonesShift is > 0 and var bones) head += $"#define BONES {bones}\n";
        if ((variant & WithLightMap) != 0) head += "#define LIGHTMAP\n";
        if ((variant & WithInstanceProperties) != 0) head += "#define OWN_VALUES\n";
        uint vertex = Compile(shader, ShaderType.VertexShader, head + pass.Vertex);
        uint fragment = Compile(shader, ShaderType.FragmentShader, head + pass.Fragment);
        Handle = gl.CreateProgram();
        gl.AttachShader(Handle, vertex);
        gl.AttachShader(Handle, fragment);
        gl.LinkProgram(Handle);
        // The linked program keeps its own code, so the shader objects can go. Deletion would be
        // put off while they were attached.
        gl.DetachShader(Handle, vertex);
        gl.DetachShader(Handle, fragment);
        gl.DeleteShader(vertex);
        gl.DeleteShader(fragment);
        if (gl.GetProgram(Handle, ProgramPropertyARB.LinkStatus) == 0)
            throw new ShaderException($"{shader.Files[0]}: {WithFileNames(shader, gl.GetProgramInfoLog(Handle))}");
        // Has to precede FindUniforms, which compares locations with it to leave this uniform out.
        transparency = gl.GetUniformLocation(Handle, "_IsTransparent");
        (uniforms, samplers) = FindUniforms();
        // Counted after linking, so samplers that the compiler removed as unused do not count.
        if (samplers.Length <= MaxTextures) return;
        gl.DeleteProgram(Handle);
        throw new ShaderException($"{shader.Files[0]}: it reads {samplers.Length} textures, and a device may stop at {MaxTextures}.");
    }

    public uint Handle { get; }

    /// <summary>Sets the uniforms and textures that have changed. The program must be in use.</summary>
    public void Apply(OpenGlDevice device, in DrawCall call)
    {
        var material = call.Material.Properties;
        var overrides = call.Overrides;
        var defaults = call.Shader.Defaults;
        var globals = Shader.Globals;
        // Missing overrides count as version 0. As sets do not share versions, another material
        // changes this tuple just as an edited one does.
        var wanted = (material.Version, overrides?.Version ?? 0, globals.Version, defaults);
        if (applied != wanted)
        {
            applied = wanted;
            // Sets all of them again, since a changed set may add or lose a property and so change
            // which set provides it.
            foreach (ref readonly var uniform in uniforms.AsSpan())
            {
                var holder = Holder(uniform.Id, overrides, material, defaults, globals);
                if (uniform.IsPlacement && !holder.Has(uniform.Id)) gl.Uniform4(uniform.Location, 1f, 1f, 0f, 0f);
                else Set(uniform, holder);
            }
            // If the providing set has a null texture, the shader default is tried and then white.
            foreach (ref var sampler in samplers.AsSpan())
                sampler.Texture.SetTarget(Holder(sampler.Id, overrides, material, defaults, globals).GetTexture(sampler.Id)
                    ?? defaults.GetTexture(sampler.Id) ?? Texture.White);
        }
        // Outside the cache, because it comes from the material itself and not from a versioned
        // set.
        if (transparency >= 0) gl.Uniform1(transparency, call.Material.IsTransparent ? 1f : 0f);
        for (int unit = 0; unit < samplers.Length; unit++)
        {
            ref var sampler = ref samplers[unit];
            // The light map comes from the draw call, so it can differ between draws with equal
            // sets. A cached texture that was collected gives null, and white replaces it.
            var texture = sampler.Id == lightMapId ? call.LightMap.OrNull() : sampler.Texture.TryGetTarget(out var last) ? last : null;
            if (texture == null) texture = Texture.White;
            device.BindTexture(unit, texture);
            var size = new Vector2(texture.Width, texture.Height);
            // Skips the upload if the shader reads no size or the size is the same. A 256 by 128
            // texture sends (1/256, 1/128, 256, 128).
            if (sampler.SizeLocation < 0 || sampler.Size == size) continue;
            sampler.Size = size;
            gl.Uniform4(sampler.SizeLocation, 1 / size.X, 1 / size.Y, size.X, size.Y);
        }
    }

    /// <summary>The set that provides a property, by priority: renderer overrides, material, shader defaults, globals.</summary>
    public static PropertySet Holder(PropertyId id, PropertySet? overrides, PropertySet material, PropertySet defaults, PropertySet globals) =>
        overrides is not null && overrides.Has(id) ? overrides : material.Has(id) ? material : defaults.Has(id) ? defaults : globals;

    void Set(in Uniform uniform, PropertySet holder)
    {
        if (uniform.Type == UniformType.FloatMat4)
        {
            // GLSL reads the row-major matrix as column-major, which transposes it: shaders multiply matrix * vector.
            var matrix = holder.GetMatrix(uniform.Id);
            gl.UniformMatrix4(uniform.Location, 1, false, (float*)&matrix);
            return;
        }
        var value = holder.GetVector(uniform.Id);
        switch (uniform.Type)
        {
            case UniformType.Float: gl.Uniform1(uniform.Location, value.X); break;
            case UniformType.FloatVec2: gl.Uniform2(uniform.Location, value.X, value.Y); break;
            case UniformType.FloatVec3: gl.Uniform3(uniform.Location, value.X, value.Y, value.Z); break;
            case UniformType.FloatVec4: gl.Uniform4(uniform.Location, value); break;
            // Types without a case, such as int and bool, get X cut to an integer: 2.7 becomes 2.
            default: gl.Uniform1(uniform.Location, (int)value.X); break;
        }
    }

    (Uniform[], Sampler[]) FindUniforms()
    {
        // Collected in lists first, because OpenGL may report NAME_size before NAME; size uniforms
        // can be removed only when the samplers are known.
        var foundUniforms = new List<Uniform>();
        var foundSamplers = new List<Sampler>();
        int count = gl.GetProgram(Handle, ProgramPropertyARB.ActiveUniforms);
        // Uniform1 below writes to the program in use, so this one must be current.
        gl.UseProgram(Handle);
        for (uint i = 0; i < count; i++)
        {
            string name = gl.GetActiveUniform(Handle, i, out _, out var type);
            int location = gl.GetUniformLocation(Handle, name);
            // Built-in variables and members of uniform blocks have no location. Apply sets the
            // transparency on its own.
            if (location < 0 || location == transparency) continue;
            if (type is UniformType.Sampler2D)
            {
                // The third sampler found reads unit 2 for good; Apply binds by the same index.
                gl.Uniform1(location, foundSamplers.Count);
                foundSamplers.Add(new() { Id = name, SizeLocation = gl.GetUniformLocation(Handle, name + "_size"), Texture = new(Texture.White) });
            }
            else foundUniforms.Add(new(name, location, type, name.EndsWith("_place", StringComparison.Ordinal)));
        }
        // NAME_size is set from the bound texture, not from a property.
        foundUniforms.RemoveAll(uniform => foundSamplers.Exists(sampler => sampler.SizeLocation == uniform.Location));
        return ([.. foundUniforms], [.. foundSamplers]);
    }

    /// <summary>
    /// Returns a shader that the caller must delete, or throws with the log, which has to be read
    /// before the failed shader is deleted.
    /// </summary>
    uint Compile(Shader shader, ShaderType type, string text)
    {
        uint handle = gl.CreateShader(type);
        gl.ShaderSource(handle, text);
        gl.CompileShader(handle);
        if (gl.GetShader(handle, ShaderParameterName.CompileStatus) != 0) return handle;
        string log = WithFileNames(shader, gl.GetShaderInfoLog(handle));
        gl.DeleteShader(handle);
        throw new ShaderException(log);
    }

    /// <summary>Replaces file numbers with names in a compiler log. Drivers write "0:12(5): " or "0(12) : ", file number first.</summary>
    static string WithFileNames(Shader shader, string log) =>
        ErrorLocation().Replace(log.TrimEnd('\0', '\n', ' '), match =>
            int.Parse(match.Groups["file"].Value) is var file && file < shader.Files.Count
                ? $"{shader.Files[file]}({match.Groups["line"].Value}): "
                : match.Value);

    [GeneratedRegex(@"(?<=^|\n|ERROR: )(?<file>\d+)[:(](?<line>\d+)(\(\d+\)|\))?\s*:\s*")]
    private static partial Regex ErrorLocation();
}
