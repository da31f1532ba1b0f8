using Client.Script;
using System.Numerics;
using Client.Core;
using Scripting;

namespace Client.Platform;

/// <summary>
/// The device's position from the host, as latitude and longitude in degrees. A desktop has no such service: its position is always 0, 0,
/// and never changes.
/// </summary>
public sealed class LocationService : Singleton<LocationService>
{
    /// <summary>Receives new positions when scripts call <see cref="update"/>.</summary>
    LuaFunction? update_mCallback;

    public static new LocationService GetInstance()
    {
        JLog.Log(">>>>>>>>>>>>> get LocationService instance!!!");
        return Instance;
    }

    /// <summary>Always true: the host asks the player for permission itself.</summary>
    public bool isLocatingPermitted() => true;
    /// <summary>Always true as well, so it tells nothing.</summary>
    public bool isLocatingDenied() => true;

    public void startUpdatingLocation()
    {
        JLog.Log(">>>>>>>>>>>>> start update location !!!");
        HostBridge.Call("startUpdatingLocation");
    }

    public void stopUpdatingLocation()
    {
        JLog.Log(">>>>>>>>>>>>> stop update location !!!");
        HostBridge.Call("stopUpdatingLocation");
    }

    public float getGPSLatitude()
    {
        JLog.Log(">>>>>>>>>>>>> get GPS Latitude !!!");
        return (float)HostBridge.Call<double>("getLatitude");
    }

    public float getGPSLongitude()
    {
        JLog.Log(">>>>>>>>>>>>> get GPS longitude !!!");
        return (float)HostBridge.Call<double>("getLongitude");
    }

    public Vector2 getGPSLocation()
    {
        JLog.Log(">>>>>>>>>>>>> get GPS Location !!!");
        return new(getGPSLatitude(), getGPSLongitude());
    }

    /// <summary>In metres.</summary>
    public float calcGPSDistance(Vector2 pa, Vector2 pb)
    {
        JLog.Log(">>>>>>>>>>>>> calculate the GPS distance !!!");
        return (float)HostBridge.Call<double>("calcGPSDistance", pa.X, pa.Y, pb.X, pb.Y);
    }

    /// <summary>The function gets the latitude and longitude, but only while the game calls <see cref="update"/>.</summary>
    public void SetCallBack(LuaFunction? callback)
    {
        JLog.Log(">>>>>>>>>>>>> set callback function !!!");
        Replace(callback);
    }

    /// <summary>Clears the current callback; the argument is ignored.</summary>
    public void UnsetCallBack(LuaFunction? callback)
    {
        JLog.Log(">>>>>>>>>>>>> unset callback function !!!");
        Replace(null);
    }

    void Replace(LuaFunction? callback)
    {
        LuaScriptMgr.Replace(ref update_mCallback, callback);
    }

    /// <summary>As <see cref="update"/>.</summary>
    public void _update() => update();

    /// <summary>Call this in every frame after <see cref="startUpdatingLocation"/>. It reports each new position once.</summary>
    public void update()
    {
        if (!HostBridge.Call<bool>("isPendingUpdate")) return;
        float latitude = getGPSLatitude(), longitude = getGPSLongitude();
        update_mCallback?.Call(latitude, longitude);
        HostBridge.Call("setPendingUpdate", false);
    }
}
