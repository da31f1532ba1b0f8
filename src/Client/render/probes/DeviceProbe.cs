using Client.Core;
using Client.Res;
using EbonEngine;

namespace Client.Render;

/// <summary>
/// Finds out by rendering what the driver really does: a camera far from the playing area looks down at a few quads,
/// renders once into a tiny texture, and the probe reads the pixels back. Nothing of it outlives the call.
/// </summary>
public abstract partial class DeviceProbe : ScriptBehaviour
{
    private protected const int texWidth = 8, texHeight = 8;

    readonly List<EngineObject> owned = [];

    /// <param name="missingShader">Logged when the shader is missing or the device refuses it.</param>
    /// <param name="failure">Logged with the error when the probe throws.</param>
    private protected static void Run<T>(string objectName, string shaderName, string missingShader, string failure) where T : DeviceProbe, new()
    {
        var probe = new GameObject(objectName).Add<T>();
        try
        {
            var shader = ShaderManager.Instance.FindShader(shaderName);
            if (shader.IsUsable() && shader.Name == shaderName) probe.Render(shader);
            else JLog.LogWarningOrError(missingShader);
        }
        catch (Exception e) { JLog.LogWarning(failure, e); }
        finally
        {
            foreach (var part in probe.owned) DestroyNow(part);
            DestroyNow(probe.GameObject);
        }
    }

    private protected abstract void BuildQuads(Material material);
    private protected abstract void ReadResult(RenderTexture target);

    /// <summary>The object is destroyed with the probe.</summary>
    private protected T Own<T>(T part) where T : EngineObject
    {
        owned.Add(part);
        return part;
    }

    /// <summary>Adds a horizontal quad that fills the camera's view.</summary>
    private protected void AddQuad(string name, float height, Material material)
    {
        var quad = Own(new GameObject(name) { Layer = Layer });
        quad.Transform.Position = new(-1000, height, -1000);
        quad.Add<MeshFilter>().Mesh = FlatQuad.HeadLight;
        quad.Add<MeshRenderer>().SharedMaterial = material;
    }

    static int Layer => Layers.Find("Shadow_Only");

    void Render(Shader shader)
    {
        BuildQuads(Own(new Material(shader)));
        Transform.Position = new(-1000, -995, -1000);
        Transform.EulerAngles = new(90, 0, 0);
        var camera = GameObject.Add<Camera>();
        camera.Enabled = false;
        camera.FieldOfView = 10;
        camera.Far = 30;
        camera.LayerMask = 1 << Layer;
        camera.Background = Color.Black;
        camera.Target = Own(new RenderTexture(texWidth, texHeight, depthBits: 32));

        var activeTarget = Drawing.Target;
        try
        {
            camera.Render();
            ReadResult(camera.Target);
        }
        finally { Drawing.Target = activeTarget; }
    }
}
