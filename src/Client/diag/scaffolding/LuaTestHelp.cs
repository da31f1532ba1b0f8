using EbonEngine;
using Scripting;

namespace Client.Diag;

/// <summary>Tests calling a Lua function from native code.</summary>
sealed partial class LuaTestHelp : ScriptBehaviour
{
    static LuaTestHelp? mInstance;

    public static LuaTestHelp Instance => mInstance.OrNull() ?? (mInstance = new GameObject("TerrainHelper") { KeptAcrossScenes = true }.Add<LuaTestHelp>());

    /// <summary>The last function that was handed in, already released.</summary>
    public LuaFunction? Function_test_callBack { get; private set; }

    public void TestFunCallBack(LuaFunction CallBack)
    {
        Function_test_callBack = CallBack;
        using (CallBack) CallBack.Call();
    }
}
