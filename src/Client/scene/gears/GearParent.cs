using System.Numerics;
using Client.Actor;
using Client.PathFinding;
using EbonEngine;

namespace Client.World;

/// <summary>
/// The base of a scene's mechanisms: lifts, doors and triggers. A gear gets its values from its template, or by name through
/// the setters that it registers in <see cref="Init"/>, between its construction and its start.
/// </summary>
public partial class GearParent : ScriptBehaviour
{
    public delegate void SetFloatPropDelegate(float value);
    public delegate void SetIntPropDelegate(int value);
    public delegate void SetBoolPropDelegate(bool value);
    public delegate void SetVector3PropDelegate(Vector3 value);

    /// <summary>The name of the gear's type; set when it starts.</summary>
    public string gearType = "";
    /// <summary>Whether its trigger acts.</summary>
    [Stored] public bool triggleEnable;
    [Stored] public int ID;

    readonly Dictionary<string, SetFloatPropDelegate> setFloatFunDict = [];
    readonly Dictionary<string, SetIntPropDelegate> setIntFunDict = [];
    readonly Dictionary<string, SetBoolPropDelegate> setBoolFunDict = [];
    readonly Dictionary<string, SetVector3PropDelegate> setVector3FunDict = [];
    /// <summary>On the path-finding map, in the order in which they were closed or opened.</summary>
    readonly List<(Vector2 Start, Vector2 End, bool Closed)> mapLines = [];
    readonly string? ownScene = ActiveScene.Name, firstGridOwner = ActiveScene.GridOwner;

    public GearParent() => Init();

    /// <summary>Registers the gear type's setters. It runs inside the constructor, before the gear has an object.</summary>
    protected virtual void Init() { }

    // The names of the public fields that are saved; null for none.
    public virtual List<string>? GetNeedSaveFloatProp() => null;
    public virtual List<string>? GetNeedSaveIntProp() => null;
    public virtual List<string>? GetNeedSaveBoolProp() => null;
    public virtual List<string>? GetNeedSaveVector3Prop() => null;

    /// <summary>Each gear type overrides this without calling it.</summary>
    protected override void OnStart()
    {
        triggleEnable = true;
        ID = 0;
        gearType = "GearParent";
    }

    protected void RegisterFloatPropFun(string key, SetFloatPropDelegate fun) => setFloatFunDict.Add(key, fun);
    protected void RegisterIntPropFun(string key, SetIntPropDelegate fun) => setIntFunDict.Add(key, fun);
    protected void RegisterBoolPropFun(string key, SetBoolPropDelegate fun) => setBoolFunDict.Add(key, fun);
    protected void RegisterVector3PropFun(string key, SetVector3PropDelegate fun) => setVector3FunDict.Add(key, fun);

    public void SetFloatPropValue(string prop, float value) => Setter(setFloatFunDict, prop, nameof(SetFloatPropValue))?.Invoke(value);
    public void SetIntPropValue(string prop, int value) => Setter(setIntFunDict, prop, nameof(SetIntPropValue))?.Invoke(value);
    public void SetBoolPropValue(string prop, bool value) => Setter(setBoolFunDict, prop, nameof(SetBoolPropValue))?.Invoke(value);
    public void SetVector3PropValue(string prop, Vector3 value) => Setter(setVector3FunDict, prop, nameof(SetVector3PropValue))?.Invoke(value);

    public Dictionary<string, double> GetNeedSaveFloatDic() => Export(GetNeedSaveFloatProp(), static (float value) => (double)value);
    public Dictionary<string, int> GetNeedSaveIntDic() => Export(GetNeedSaveIntProp(), static (int value) => value);
    public Dictionary<string, bool> GetNeedSaveBoolDic() => Export(GetNeedSaveBoolProp(), static (bool value) => value);
    public Dictionary<string, SimpleVecto3> GetNeedSaveVector3Dic() =>
        Export(GetNeedSaveVector3Prop(), static (Vector3 value) => new SimpleVecto3(value.X, value.Y, value.Z));

    /// <summary>The main role, if the collider's object belongs to it; otherwise null. Triggers ignore everything else.</summary>
    private protected static ModelData? MainRoleOf(GameObject other) =>
        ModelDataManager.Instance.GetModelDataByObject(other) is { } model && model.IsMainRole() ? model : null;

    private protected void SetMapLine(Vector2 start, Vector2 end, bool blocked)
    {
        if (!HasOwnGrid) return;
        mapLines.RemoveAll(line => (line.Start, line.End) == (start, end));
        mapLines.Add((start, end, blocked));
        MapInstance.GetInstance().SetBlock(start, end, blocked);
    }

    /// <summary>Sets the lines of the scene's gears on its grid, which has just been installed. A new grid has none.</summary>
    internal static void RepeatMapLines()
    {
        foreach (var gear in GameObject.FindAll<GearParent>(includeInactive: true).Where(static gear => gear.ownScene == ActiveScene.Name))
            foreach (var (start, end, closed) in gear.mapLines) MapInstance.GetInstance().SetBlock(start, end, closed);
    }

    /// <summary>Opens the lines that it has closed, except where they cross those of other gears.</summary>
    protected override void OnDestroyed()
    {
        mapLines.RemoveAll(static line => !line.Closed);
        // GetInstance(0) creates no map if there is none any more.
        if (mapLines.Count == 0 || !HasOwnGrid || MapInstance.GetInstance(0) is not { } map) return;
        foreach (var (start, end, _) in mapLines) map.SetBlock(start, end, false);
        mapLines.Clear();
        foreach (var gear in GameObject.FindAll<GearParent>(includeInactive: true))
            foreach (var (start, end, closed) in gear.mapLines)
                if (closed) map.SetBlock(start, end, true);
    }

    /// <summary>
    /// Whether the installed grid is its scene's, or the one that was there when the gear was created: that one counts until the
    /// scene's own grid has loaded, or for good if the scene has none. Any other belongs to a later scene, which a gear that still
    /// moves or is destroyed must not change.
    /// </summary>
    bool HasOwnGrid => ActiveScene.GridOwner == firstGridOwner || ActiveScene.GridOwner == ownScene;

    static T? Setter<T>(Dictionary<string, T> setters, string prop, string operation) where T : Delegate
    {
        if (!setters.TryGetValue(prop, out var setter)) Log.Warning($"{operation}: No such prop in class, prop = {prop} !");
        return setter;
    }

    Dictionary<string, TSaved> Export<TField, TSaved>(List<string>? names, Func<TField, TSaved> convert)
    {
        var saved = new Dictionary<string, TSaved>();
        foreach (string name in names ?? [])
            if (GetType().GetField(name)?.GetValue(this) is TField value) saved[name] = convert(value);
        return saved;
    }
}
