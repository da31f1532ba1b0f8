/*
 * Passes each received message to the script's OnNetRecv through Protocal's static read buffer:
 * the script gets only the type and connection as arguments, and the next message overwrites the
 * fields. RegisterRecvCallback has to run first, because messages are logged as lost while the
 * handler is null. Connects and disconnects call their script functions by name instead, and
 * accepts are only logged.
 */
using Client.Core;
using Client.Script;
using Scripting;

namespace Client.Net;

/// <summary>
/// Dispatches the transport's events to the scripts, in order, during the frame's call of
/// <see cref="NetManager.Update"/>.
/// </summary>
static class ProtocalAnalyze
{
    public const int MAX_MSG_LENGHT = Travix.NetManaInterface.MaxMessageLength;

    static LuaFunction? onNetRecv;

    /// <summary>Each time the scripts have been started.</summary>
    public static void RegisterRecvCallback()
    {
        // Cleared before the lookup, so that a failed one leaves null, which OnRecv tests, and not
        // a disposed function.
        onNetRecv?.Dispose();
        onNetRecv = null;
        try
        {
            onNetRecv = LuaScriptMgr.Instance.GetLuaFunction("OnNetRecv");
            onNetRecv.Retain();
        }
        catch (InvalidOperationException e)
        {
            JLog.LogError(e.Message);
        }
    }

    /// <summary>The script reads the fields during its call.</summary>
    public static void OnRecv(uint net_id, ReadOnlySpan<byte> message)
    {
        // Receive reads a 4-byte type and copies into a buffer of MAX_MSG_LENGHT bytes; it would
        // throw outside these bounds.
        if (message.Length is < 4 or > MAX_MSG_LENGHT) return;
        Protocal.Receive(message);
        if (onNetRecv == null) JLog.LogError("message {0} is lost: the scripts have no OnNetRecv", Protocal.g_read_msg_type);
        else onNetRecv.Call(Protocal.g_read_msg_type, net_id);
        Protocal.CheckProtocolAlign();
    }

    public static void OnConnect(bool is_suc, int handle, uint net_id, uint ip, ushort port)
    {
        // The highest byte of ip comes first: 0x7F000001 is logged as 127.0.0.1.
        JLog.Log("ProtocalAnalyze OnConnect handle :{0} is_suc : {1} net_id:{2} ip:{3} port:{4}",
            handle, is_suc, net_id, $"{ip >> 24}.{ip >> 16 & 255}.{ip >> 8 & 255}.{ip & 255}", port);
        LuaScriptMgr.Instance.CallLuaFunction("OnNetAsyncConnected", is_suc, handle, net_id);
    }

    public static void OnDisconnect(uint net_id)
    {
        JLog.Log("ProtocalAnalyze OnDisconnect");
        JLog.LogWarning("OnDisconnect ErrorCode {0}", NetManager.Instance.GetErrorCode());
        LuaScriptMgr.Instance.CallLuaFunction("OnNetDisconnect", net_id);
    }

    public static void OnAccept() => JLog.Log("ProtocalAnalyze OnAccept");
}
