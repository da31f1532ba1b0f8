using Scripting;

namespace Client.Render;

static class EndCallback
{
    /// <summary>Calls and releases the function. The field is cleared first, so the function may open the effect again.</summary>
    public static void CallOnce(ref LuaFunction? field)
    {
        using var callback = field;
        field = null;
        if (callback != null) callback.Call();
    }
}
