/*
 * Turns draw calls into OpenGL commands on the thread whose context is current. Use selects a
 * target, Clear empties it, and Draw finds the program, pass state and mesh for each call. GPU
 * copies are made on first use by MeshOf, TextureOf, TargetOf and VariantsOf, and are kept in the
 * engine object's DeviceCopy. boundProgram, boundTextures and depthsAreClear mirror the context so
 * that redundant work can be skipped, which means that code that changes the context directly has
 * to update them. Present ends the frame and carries out the queued deletions.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace EbonEngine;

/// <summary>The OpenGL 3.3 backend, restricted to features that OpenGL ES 3.0 also has.</summary>
public sealed unsafe partial class OpenGlDevice : GraphicsDevice
{
    /// <summary>GPU memory in kilobytes, from an extension that only some drivers have.</summary>
    const GLEnum DedicatedMemory = (GLEnum)0x9047;

    readonly GL gl;
    /// <summary>
    /// Also serves as the device's identity: the lookups below reuse a DeviceCopy only if it
    /// belongs to this queue, and otherwise replace it.
    /// </summary>
    readonly GlResource.DeletionQueue deletions = new();
    readonly GlState state;
    readonly GlRing matrixBuffer, detailBuffer;
    readonly GlQuads quads;
    readonly string head;
    /// <summary>
    /// The texture handle last bound to each unit, so units run from 0 to 15. Zero matches no
    /// texture and forces the next bind.
    /// </summary>
    readonly uint[] boundTextures = new uint[16];
    /// <summary>
    /// Zero means unknown and makes the next draw call UseProgram.
    /// </summary>
    uint boundProgram;
    /// <summary>
    /// Set by Clear, and reset by a change of target or by the first draw that writes depth.
    /// </summary>
    bool depthsAreClear;

    /// <param name="getFunction">Returns the address of an OpenGL function, for the context that is current on this thread.</param>
    public OpenGlDevice(Func<string, nint> getFunction)
    {
        gl = GL.GetApi(getFunction);
        state = new(gl);
        quads = new(gl);
        matrixBuffer = new(gl, BufferTargetARB.ArrayBuffer);
        detailBuffer = new(gl, BufferTargetARB.ArrayBuffer);
        Name = gl.GetStringS(StringName.Renderer);
        Version = gl.GetStringS(StringName.Version);
        // OpenGL ES has no default float precision in fragment shaders, so its header declares
        // one.
        head = Version.StartsWith("OpenGL ES", StringComparison.Ordinal)
            ? "#version 300 es\nprecision highp float;\nprecision highp int;\nprecision highp sampler2D;\n"
            : "#version 330 core\n";
        // Rows are tightly packed in memory. With the default alignment of 4, OpenGL would expect
        // 12 bytes for a row of three Rgb24 pixels, which has 9.
        gl.PixelStore(PixelStoreParameter.UnpackAlignment, 1);
        gl.PixelStore(PixelStoreParameter.PackAlignment, 1);
        // Stays on because a viewport does not limit clears; the scissor rectangle set in Use
        // confines them to the target's area.
        gl.Enable(EnableCap.ScissorTest);
        // The default colour for meshes without a colour stream.
        gl.VertexAttrib4((uint)VertexStream.Color, 1f, 1f, 1f, 1f);
        // The default instance matrix is the identity, for vertices transformed on the CPU.
        for (uint column = 0; column < 4; column++)
            gl.VertexAttrib4(GlMesh.MatrixLocation + column, column == 0 ? 1f : 0, column == 1 ? 1f : 0, column == 2 ? 1f : 0, column == 3 ? 1f : 0);
    }

    public override string Name { get; }
    public override string Version { get; }
    /// <summary>
    /// The extension reports kilobytes and the shift turns them into megabytes: 8388608 becomes
    /// 8192. Without the extension the result is 0.
    /// </summary>
    public override int MemorySize => gl.IsExtensionPresent("GL_NVX_gpu_memory_info") ? gl.GetInteger(DedicatedMemory) >> 10 : 0;

    protected override void Use(in DrawTarget target)
    {
        uint framebuffer = 0;
        if (target.Color is not null)
        {
            // TargetOf and FramebufferWith can change the framebuffer binding, so they run before
            // the final bind below.
            var copy = TargetOf(target.Color);
            copy.MarkDrawn(separateDepth: target.Depth is not null);
            framebuffer = target.Depth is null ? copy.Framebuffer : copy.FramebufferWith(TargetOf(target.Depth));
        }
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, framebuffer);
        // What the new target's depth buffer holds is not known, so depth tests count as necessary
        // until the next Clear.
        depthsAreClear = false;
        var area = target.Area;
        gl.Viewport((int)area.X, (int)area.Y, (uint)area.Width, (uint)area.Height);
        gl.Scissor((int)area.X, (int)area.Y, (uint)area.Width, (uint)area.Height);
    }

    public override void Clear(ClearMode mode, Color color)
    {
        if (mode == ClearMode.Nothing) return;
        depthsAreClear = true;
        // OpenGL clears obey the write masks. After a pass with depth writes off, the depth buffer
        // would otherwise keep its contents.
        state.EnableWriteMasks();
        gl.ClearColor(color.R, color.G, color.B, color.A);
        // Every mode that gets here clears depth and stencil; colour is added only for
        // ClearMode.Color.
        gl.Clear(ClearBufferMask.DepthBufferBit | ClearBufferMask.StencilBufferBit | (mode == ClearMode.Color ? ClearBufferMask.ColorBufferBit : 0));
    }

    public override void Draw(ReadOnlySpan<DrawCall> calls, ReadOnlySpan<Matrix4x4> matrices, ReadOnlySpan<DrawDetail> details = default)
    {
        if (calls.IsEmpty) return;
        // Negative until the matrices are uploaded. That happens once, at the first call that
        // takes the GPU path, so a list drawn wholly by CPU batches uploads none.
        int start = -1;
        int detailsStart = details.IsEmpty ? 0 : detailBuffer.Write(MemoryMarshal.AsBytes(details));
        Span<int> wanted = stackalloc int[(int)PassState.Count];
        foreach (ref readonly var call in calls)
        {
            // A variant that failed to compile yields null, and its call is left out while the
            // others are still drawn.
            if (ProgramOf(call) is not { } program) continue;
            if (boundProgram != program.Handle) gl.UseProgram(boundProgram = program.Handle);
            program.Apply(this, call);

            var pass = call.Shader.Passes[call.Pass];
            for (int i = 0; i < wanted.Length; i++)
            {
                // A state is either a fixed number or names a property. Holder picks the set to
                // read it from among the call's overrides, the material, the shader's defaults and
                // the globals.
                var value = pass.State[i];
                wanted[i] = value.Property == default ? value.Number
                    : (int)GlProgram.Holder(value.Property, call.Overrides, call.Material.Properties, call.Shader.Defaults, Shader.Globals)
                        .GetFloat(value.Property);
            }
            // Must come before state.Set, because it edits the wanted values in place.
            SkipRedundantDepthTest(wanted);
            state.Set(wanted);
            // Mirroring and inverted culling each reverse the winding, so together they cancel
            // out: the front is clockwise when both are on or both are off.
            state.SetFront(isClockwise: call.Mirrored == InvertCulling);

            var mesh = MeshOf(call.Mesh);
            // Opaque geometry stays on the GPU path: a later pass over it must produce exactly the same depth.
            if (wanted[(int)PassState.DepthWrite] == 0 && GlCpuBatch.Suits(call))
            {
                mesh.DrawCpuBatch(call.Mesh, matrices.Slice(call.FirstInstance, call.Count));
                continue;
            }
            if (start < 0) start = matrixBuffer.Write(MemoryMarshal.AsBytes(matrices));
            mesh.Bind(call.Mesh);
            // OpenGL 3.3 has no base instance for draws, so the attribute offset is moved instead.
            // A matrix is 64 bytes: with start at 256, instance 3 begins at 448.
            mesh.UseMatrices(matrixBuffer.Handle, start + call.FirstInstance * sizeof(Matrix4x4));
            if (call.HasDetails) mesh.UseDetails(detailBuffer.Handle, detailsStart + call.FirstDetail * sizeof(DrawDetail));
            mesh.Draw(call);
            if (call.HasDetails) mesh.ForgetDetails();
        }
    }

    /// <summary>Skips the depth test while the depth buffer is still clear, since nothing can be occluded.</summary>
    void SkipRedundantDepthTest(Span<int> wanted)
    {
        // Draws without depth writes leave the buffer clear, so the flag outlasts them. Only Less
        // and LessOrEqual are replaced, since a test such as Greater does not pass against a clear
        // buffer.
        if (wanted[(int)PassState.DepthWrite] != 0) depthsAreClear = false;
        else if (depthsAreClear && wanted[(int)PassState.DepthTest] is (int)Comparison.Less or (int)Comparison.LessOrEqual)
            wanted[(int)PassState.DepthTest] = (int)Comparison.Always;
    }

    public override void Present(Window window)
    {
        window.Present();
        deletions.DeleteAll(gl);
        // OpenGL may reuse the name of a deleted texture.
        Array.Clear(boundTextures);
        // GetError returns one recorded error at a time, so it is called until none is left.
        for (var error = gl.GetError(); error != GLEnum.NoError; error = gl.GetError()) Log.Error($"OpenGL: {error}");
    }

    public override void Upload(Mesh mesh) => MeshOf(mesh).Bind(mesh);
    public override void Upload(Texture texture) => BindTexture(0, texture, always: true);

    public override void Compile(Shader shader)
    {
        // Prepares the variant without keywords or extras; others wait for their first draw.
        // Unlike in ProgramOf, a ShaderException reaches the caller.
        foreach (var pass in shader.Passes) VariantsOf(pass).Add(0, MakeProgram(shader, pass, 0));
    }

    public override void Dispose() => gl.Dispose();

    internal void BindTexture(int unit, Texture texture, bool always = false)
    {
        // Comes before ActiveTexture, because creating a render target switches to unit 0.
        var copy = TextureOf(texture);
        // Even a texture that is already bound is bound again if it has pending uploads, sampler
        // changes or an unresolved picture.
        if (!always && boundTextures[unit] == copy.Handle && !copy.NeedsWork(texture)) return;
        gl.ActiveTexture(TextureUnit.Texture0 + unit);
        copy.Bind(texture);
        boundTextures[unit] = copy.Handle;
    }

    GlMesh MeshOf(Mesh mesh)
    {
        if (mesh.DeviceCopy is GlMesh copy && copy.BelongsTo(deletions)) return copy;
        mesh.DeviceCopy = copy = new GlMesh(gl, deletions, quads);
        return copy;
    }

    GlTexture TextureOf(Texture texture)
    {
        // Render textures need a GlTarget, which has framebuffers; the plain GlTexture made below
        // has none.
        if (texture is RenderTexture target) return TargetOf(target);
        if (texture.DeviceCopy is GlTexture copy && copy.BelongsTo(deletions)) return copy;
        texture.DeviceCopy = copy = new GlTexture(gl, deletions);
        // The new GPU texture is empty, so the pixels have to count as changed for the next Bind
        // to upload them.
        texture.MarkChanged();
        return copy;
    }

    GlTarget TargetOf(RenderTexture texture)
    {
        if (texture.DeviceCopy is GlTarget copy && copy.BelongsTo(deletions)) return copy;
        // Creating it changes the texture and framebuffer bindings.
        int framebuffer = gl.GetInteger(GetPName.DrawFramebufferBinding);
        gl.ActiveTexture(TextureUnit.Texture0);
        texture.DeviceCopy = copy = new GlTarget(gl, deletions, texture);
        // The constructor leaves its texture bound to unit 0, and the record has to say so.
        boundTextures[0] = copy.Handle;
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, (uint)framebuffer);
        return copy;
    }

    /// <summary>Compiles the variant on first use. Null if it does not compile.</summary>
    GlProgram? ProgramOf(in DrawCall call)
    {
        var pass = call.Shader.Passes[call.Pass];
        var variants = VariantsOf(pass);
        ulong variant = call.Shader.Keywords.Count == 0 ? 0 : call.Shader.VariantOf(call.Material.Keywords);
        // The bone count and the two flags join the keyword mask in one key, so each combination
        // gets its own program.
        variant |= (ulong)call.BonesPerVertex << GlProgram.BonesShift;
        if (call.LightMap is not null) variant |= GlProgram.WithLightMap;
        if (call.HasInstanceProperties) variant |= GlProgram.WithInstanceProperties;
        // A stored null is returned as well, so a variant that failed is neither compiled nor
        // logged again on each draw.
        if (variants.TryGet(variant, out var found)) return found;
        try { found = MakeProgram(call.Shader, pass, variant); }
        catch (ShaderException e) { Log.Error(e.Message); }
        variants.Add(variant, found);
        return found;
    }

    GlProgram MakeProgram(Shader shader, ShaderPass pass, ulong variant)
    {
        boundProgram = 0; // creating a program also makes it current
        return new GlProgram(gl, shader, pass, head, variant);
    }

    GlVariants VariantsOf(ShaderPass pass)
    {
        if (pass.DeviceCopy is GlVariants copy && copy.BelongsTo(deletions)) return copy;
        pass.DeviceCopy = copy = new GlVariants(deletions);
        return copy;
    }
}
