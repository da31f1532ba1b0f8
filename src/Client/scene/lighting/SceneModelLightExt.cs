using System.Numerics;
using EbonEngine;

namespace Client.World;

/// <summary>
/// A custom light, a plane that shadows are projected on and the colour grading of scene models, as global values for a game's own shaders:
/// "_CustomLightIntensity", "_CustomLightColor", "_CustomLightDir", "_Point", "_Normal", "_ProjDir", "_ProjColor", "_SceneModelSaturation",
/// "_SceneModelContrast".
/// </summary>
public sealed partial class SceneModelLightExt : ScriptBehaviour
{
    public sealed partial class ProjectionPlane
    {
        [Stored] public Vector3 position;
        [Stored] public Quaternion rotation = Quaternion.Identity;
        public SceneModelLightExt? target;

        public Vector3 normal => Vector3.Transform(Vector3.UnitY, rotation);
    }

    /// <summary>Without one, a level plane is made where the object is by then. It does not follow the object.</summary>
    [Stored] public ProjectionPlane? projectionPlane;
    [Stored] public Quaternion projRotation = Quaternion.Identity;
    [Stored] public Color projCol = Color.Black;
    [Stored] public float lightIntensity = 1;
    [Stored] public Color lightCol = Color.White;
    [Stored] public float sceneModelSaturation = 1, sceneModelContrast = 1;

    public Vector3 projDir => Vector3.Transform(-Vector3.UnitY, projRotation);
    /// <summary>Away from the light, unlike the directions of a <see cref="SceneLightRig"/>.</summary>
    public Vector3 lightDir => Transform.Forward;

    protected override void OnCreated() => Init();

    /// <summary>The same as <see cref="ApplyUniform"/>.</summary>
    public void Init() => ApplyUniform();

    // Hooks that scripts may call. The engine does not.

    /// <summary>Does nothing.</summary>
    public void Update() { }
    /// <summary>Does nothing.</summary>
    public void OnEnable() { }
    /// <summary>Does nothing.</summary>
    public void OnRenderObject() { }

    /// <summary>Sets the shader values. Call it after a change of the fields or of the object's rotation.</summary>
    public void ApplyUniform()
    {
        projectionPlane ??= new() { position = Transform.Position };
        projectionPlane.target = this;

        var globals = Shader.Globals;
        globals.Set("_CustomLightIntensity", lightIntensity);
        globals.Set("_CustomLightColor", lightCol);
        globals.Set("_CustomLightDir", Direction(lightDir));
        globals.Set("_Point", new Vector4(projectionPlane.position, 0));
        globals.Set("_Normal", Direction(projectionPlane.normal));
        globals.Set("_ProjDir", Direction(projDir));
        globals.Set("_ProjColor", projCol);
        globals.Set("_SceneModelSaturation", sceneModelSaturation);
        globals.Set("_SceneModelContrast", sceneModelContrast);
    }

    static Vector4 Direction(Vector3 vector) => vector == Vector3.Zero ? Vector4.Zero : new(Vector3.Normalize(vector), 0);
}
