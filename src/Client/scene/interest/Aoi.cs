using System.Runtime.InteropServices;
using Client.Core;
using Client.Script;
using EbonEngine;
using Scripting;

namespace Client.World;

/// <summary>
/// The area of interest: notifies scripts when a marker (an NPC, a door, an effect) comes near a watcher (usually the main role) and
/// when it is left behind. A marker belongs to one watcher at a time. Callbacks run when the frame's pass is over, so they may add,
/// move and remove entities. Types are numbers of the game's own.
/// </summary>
public sealed class Aoi : Singleton<Aoi>
{
    public delegate void aoiDelegate(int type, int typeId);

    const int IdsPerType = 10000000;

    readonly Dictionary<int, AoiEntity> mEntityMap = [];
    readonly AoiPairing pairing = new();
    readonly List<AoiPairing.Change> changes = [];
    readonly Dictionary<int, LuaFunction?> mEnterCallBackMap = [], mLeaveCallBackMap = [];
    readonly Dictionary<int, aoiDelegate?> mEnterCallBackDelegateMap = [], mLeaveCallBackDelegateMap = [];
    long entitiesAdded;
    bool mEnabled;

    /// <summary>At first nothing is reported.</summary>
    public void SetEnable(bool enable) => mEnabled = enable;

    /// <summary>
    /// How near a marker of this type comes before it is reported, and how far it goes. At first 20 and 24 for the types 1 to 9, and 0 for the
    /// others, which never enter.
    /// </summary>
    /// <param name="type">0 to 14.</param>
    public void SetRadis(int type, float enterRadis, float leaveRadis)
    {
        if (!(enterRadis >= 0 && leaveRadis >= 0)) return;
        if ((uint)type >= AoiRadii.TypeCount) throw new ArgumentException($"type {type} has no radii of its own: types are 0 to {AoiRadii.TypeCount - 1}");
        pairing.SetRadii(type, enterRadis, leaveRadis);
    }

    /// <summary>Returns the entity's id, for <see cref="EntityUpdate"/>. One that exists already keeps its position and role.</summary>
    /// <param name="isWatcher">True for the player, whose surroundings are watched; false for what he may come near.</param>
    /// <param name="type">The game's own number for its kind: 1 to 9, or another with <see cref="SetRadis"/>.</param>
    /// <param name="typeId">The game's own number, below 10 million.</param>
    public int AddEntity(bool isWatcher, int type, int typeId, float x, float y)
    {
        int id = IdOf(type, typeId);
        if (mEntityMap.ContainsKey(id)) return id;
        var entity = new AoiEntity(entitiesAdded++, type, typeId) { isWatcher = isWatcher, curPos = new(x, y), lastPos = new(x, y) };
        mEntityMap.Add(id, entity);
        pairing.Add(entity);
        return id;
    }

    /// <summary>No leave callback follows.</summary>
    public void DelEntity(int type, int typeId)
    {
        if (!mEntityMap.Remove(IdOf(type, typeId), out var entity)) return;
        entity.Removed = true;
        pairing.Remove(entity);
    }

    /// <summary>Call it whenever the entity moves.</summary>
    /// <param name="id">From <see cref="AddEntity"/>.</param>
    public void EntityUpdate(int id, float x, float y)
    {
        if (mEntityMap.TryGetValue(id, out var entity)) pairing.MoveTo(entity, new(x, y));
    }

    /// <summary>
    /// Makes a marker a watcher or the reverse. What is near a new watcher is reported once he has moved by half of the smallest enter radius.
    /// </summary>
    /// <param name="id">From <see cref="AddEntity"/>.</param>
    public void ChangeType(int id, bool isWatcher)
    {
        if (mEntityMap.TryGetValue(id, out var entity) && entity.isWatcher != isWatcher) pairing.SwitchRole(entity);
    }

    /// <summary>Removes all entities without callbacks. Callbacks, radii and the enabled flag are kept.</summary>
    public void ClearAll()
    {
        foreach (var entity in mEntityMap.Values) entity.Removed = true;
        mEntityMap.Clear();
        pairing.Clear();
    }

    /// <summary>One function for each type of marker. It gets the type and the game's number of the one that has come near a watcher.</summary>
    public void RegisterEnterCallBack(int type, LuaFunction? callback) => Register(mEnterCallBackMap, type, callback);
    /// <summary>
    /// As <see cref="RegisterEnterCallBack"/>, for a marker that is out of range again. That is noticed when the watcher has moved by half of
    /// the smallest enter radius, not when only the marker has.
    /// </summary>
    public void RegisterLeaveCallBack(int type, LuaFunction? callback) => Register(mLeaveCallBackMap, type, callback);
    /// <summary>Another function beside that of <see cref="RegisterEnterCallBack"/>.</summary>
    public void RegisterEnterCallBackDelegate(int type, aoiDelegate? listener) => mEnterCallBackDelegateMap[type] = listener;
    /// <summary>Another function beside that of <see cref="RegisterLeaveCallBack"/>.</summary>
    public void RegisterLeaveCallBackDelegate(int type, aoiDelegate? listener) => mLeaveCallBackDelegateMap[type] = listener;

    /// <summary>The client calls this in each frame.</summary>
    public void OnUpdate()
    {
        bool insideCallback = changes.Count > 0;
        if (!mEnabled || insideCallback) return;
        pairing.Run(changes);
        foreach (var change in changes) Report(change);
        changes.Clear();
    }

    /// <summary>An earlier callback of the pass may have removed either entity.</summary>
    void Report(AoiPairing.Change change)
    {
        var (entered, watcher, marker) = change;
        if (marker.Removed || entered && watcher.Removed) return;
        (entered ? mEnterCallBackMap : mLeaveCallBackMap).GetValueOrDefault(marker.type)?.Call(marker.type, marker.typeId);
        try { (entered ? mEnterCallBackDelegateMap : mLeaveCallBackDelegateMap).GetValueOrDefault(marker.type)?.Invoke(marker.type, marker.typeId); }
        catch (Exception e) { Log.Exception(e); }
    }

    static void Register(Dictionary<int, LuaFunction?> callbacks, int type, LuaFunction? callback) =>
        LuaScriptMgr.Replace(ref CollectionsMarshal.GetValueRefOrAddDefault(callbacks, type, out _), callback);

    static int IdOf(int type, int typeId) => unchecked(typeId % IdsPerType + type * IdsPerType);
}
