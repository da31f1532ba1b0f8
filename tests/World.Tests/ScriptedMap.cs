/*
 * Turns a text drawing into the shared MapInstance and binds the client's classes to a Lua state,
 * where the global "map" stands for that instance. Tests issue requests through Run and then call
 * WaitFor, which steps Map.Update until the callbacks have done their part. An error that reaches
 * OnError fails the test.
 */
using Client.PathFinding;
using Client.Script;
using Client.Maps;
using EbonEngine;
using Packer;
using Scripting;

namespace World.Tests;

/// <summary>A map defined as text and installed as a scene would, with a Lua state that requests paths on it.</summary>
sealed class ScriptedMap : IDisposable
{
    public Stage Stage { get; } = new();
    public MapInstance Map { get; }
    readonly LuaState lua = new() { OnError = error => Assert.Fail(error) };

    public ScriptedMap(string drawing)
    {
        // The instance is shared by the process, so an older one is dropped before this map is
        // installed.
        MapInstance.DestroyInstance();
        Map = MapInstance.GetInstance();
        Install(drawing);
        LuaBinder.register_over = false;
        LuaBinder.BindFirst(lua.L);
        LuaBinder.Bind(lua.L);
        LuaBinder.RegisterAll();
        Run("map = MapInstance.GetInstance()");
    }

    public void Install(string drawing)
    {
        var terrain = new TerrainLoader();
        terrain.loadMapFile(MapRecipe.Make("map", drawing));
        Map.CreateZoneInfo(terrain.m_v, terrain.mask_width, terrain.mask_height);
        Map.CreateAreaNoInfo(terrain.m_area_no, terrain.mask_width, terrain.mask_height);
    }

    public object? Run(string text) => lua.DoString(text) is [var first, ..] ? first : null;

    /// <summary>Steps frames until the script's condition holds.</summary>
    public void WaitFor(string condition)
    {
        // Gives up after 2000 updates, at least two seconds; the check after the loop then fails
        // the test.
        for (int i = 0; i < 2000 && Run("return " + condition) is not true; i++)
        {
            Map.Update();
            Thread.Sleep(1);
        }
        Assert.Equal(true, Run("return " + condition));
    }

    public void Dispose()
    {
        Map.OnDestroy();
        MapInstance.DestroyInstance();
        lua.Dispose();
        Stage.Dispose();
    }
}
