/*
 * Checks how native code holds, calls and releases Lua functions through NiceCallback,
 * NativeFunction and the BehaviourHelper component. The constructor defines hear in Lua, which
 * makes functions that append their name and arguments to the global heard. Hearing fetches such a
 * function, and Heard reads the text and clears it, so a whole sequence of calls can be compared
 * as one string. Component callbacks fire only as the stage is stepped.
 */
using Client.Core;
using Client.Script;
using EbonEngine;
using Scripting;

namespace Script.Tests;

public sealed class CallbackTests : IDisposable
{
    readonly GameScripts scripts = new();

    /// <summary>
    /// Counting with select('#', ...) includes nil arguments, which would otherwise cut the list
    /// short. Calling hear('f') with 1 and "x" adds "f1x " to the text.
    /// </summary>
    public CallbackTests() => scripts.Host.DoString("""
        heard = ''
        function hear(name)
          return function(...)
            heard = heard .. name
            for i = 1, select('#', ...) do heard = heard .. tostring((select(i, ...))) end
            heard = heard .. ' '
          end
        end
        """);

    public void Dispose()
    {
        SmoothModule.DestroyInstance();
        scripts.Dispose();
    }

    LuaFunction Hearing(string name) => (LuaFunction)scripts.Get($"hear('{name}')")!;

    /// <summary>
    /// Reading has a side effect: it empties the text, so each read returns only what was called
    /// since the last one.
    /// </summary>
    string Heard
    {
        get
        {
            string heard = (string)scripts.Get("heard")!;
            scripts.Host.DoString("heard = ''");
            return heard.Trim();
        }
    }

    [Fact]
    public void A_callback_wraps_a_Lua_function_until_it_is_released_or_a_native_one()
    {
        var function = Hearing("f");
        var callback = new NiceCallback(function);
        callback.Call(1, "x");
        callback.Dispose();
        callback.Call(2);
        Assert.Equal("f1x", Heard);
        // The variable still holds an object, but a released function compares equal to null. The
        // call after Dispose has left no trace in the text.
        Assert.True(function == null);

        int sum = 0;
        new NiceCallback(new NativeFunction((int a, int b) => { sum += a * b; })).Call(3, 4);
        Assert.Equal(12, sum);
    }

    [Fact]
    public void A_native_function_takes_exactly_its_own_types()
    {
        string heard = "";
        var callable = new NativeFunction((string text) => { heard += text; });
        callable.Call("x");
        Assert.Equal("x", heard);
        // A missing argument and one of the wrong type both throw. Asking a function without a
        // result for a string gives null instead.
        Assert.Throws<InvalidCastException>(() => callable.Call());
        Assert.Throws<InvalidCastException>(() => callable.Call(1));
        Assert.Null(callable.Invoke<string>());
        var invokable = new NativeFunction((int a) => a + 1);
        Assert.Equal(3, invokable.Invoke<int, int>(2));
        Assert.Throws<InvalidCastException>(() => invokable.Invoke<int, string>(2));
        // Does not throw although the function takes an int, unlike the call without arguments
        // above, whose function returns nothing.
        invokable.Call();
    }

    [Fact]
    public void A_component_runs_Lua_callbacks_in_order_and_releases_them_when_destroyed()
    {
        var helper = new GameObject("door").Add<BehaviourHelper>();
        helper.GameObject.Add<BoxCollider>().IsTrigger = true;
        // The failing function calls an undefined global. It is registered between two others to
        // show that its error does not keep "v" from running.
        LuaFunction twice = Hearing("u"), failing = (LuaFunction)scripts.Get("function() nothing() end")!, entering = Hearing("+");
        helper.RigisterStartCall(Hearing("start"));
        helper.RigisterUpdateCall(twice);
        helper.RigisterUpdateCall(failing);
        helper.RigisterUpdateCall(Hearing("v"));
        helper.RigisterUpdateCall(null);
        helper.RigisterTriggerEnter(entering);
        helper.RigisterTriggerStay(Hearing("="));
        helper.RigisterTriggerExit(Hearing("-"));
        helper.RigisterOnDestroy(Hearing("end"));

        scripts.Stage.Step();
        Assert.Equal("start u v", Heard);
        var player = new GameObject("player");
        player.Add<BoxCollider>();
        // Both objects stand at the origin, so the first frame reports entering and the second
        // staying; moving the player to x = 5 then causes the exit. In every frame the trigger
        // callback comes before the updates.
        scripts.Stage.Step(2);
        player.Transform.Position = new(5, 0, 0);
        scripts.Stage.Step();
        Assert.Equal("+player (GameObject) u v =player (GameObject) u v -player (GameObject) u v", Heard);
        // The extra reference keeps this function alive when the component releases its own, so it
        // alone does not compare equal to null at the end.
        twice.Retain();
        EngineObject.DestroyNow(helper);
        Assert.Equal("end", Heard);
        Assert.Equal([false, true, true], [twice == null, failing == null, entering == null]);
    }

    [Fact]
    public void A_visible_object_counts_as_invisible_while_the_frame_rate_is_low()
    {
        var camera = new GameObject("eye").Add<Camera>();
        // With the camera off the body is not visible yet, so no change is missed before the
        // callbacks are set.
        camera.Enabled = false;
        var body = new GameObject("body");
        body.Transform.Position = new(0, 0, 5);
        body.Add<MeshFilter>().Mesh = Mesh.CreateCube();
        body.Add<MeshRenderer>().SharedMaterial = new Material(Shader.Find("Unlit"));
        var helper = body.Add<BehaviourHelper>();
        // Lua can call the helper's methods only after its class is registered with this state.
        LuaClasses.Pending.Single(c => c.Name == "BehaviourHelper").Register!(scripts.Host.GetL());
        scripts.Host.DoString("""
            function listen(helper)
              helper:RigisterBecameVisibleCall(hear('seen'))
              helper:RigisterBecameInVisibleCall(hear('lost'))
              helper.OnBecameVisibleDelete = hear('show ')
              helper.OnBecameInvisibleDelete = hear('hide ')
            end
            """);
        scripts.Host.CallLuaFunction("listen", helper);

        Assert.Equal("seen show body (GameObject) lost hide body (GameObject)", LookAndLookAway());
        Stutter();
        // At a low frame rate coming into view still calls "seen", but the delegate that fires is
        // "hide" instead of "show". Leaving the view is unchanged.
        Assert.Equal("seen hide body (GameObject) lost hide body (GameObject)", LookAndLookAway());

        string LookAndLookAway()
        {
            camera.Enabled = true;
            scripts.Stage.Step(2);
            camera.Enabled = false;
            scripts.Stage.Step(2);
            return Heard;
        }
    }

    /// <summary>After some good seconds the frame rate falls, to what counts as low here.</summary>
    void Stutter()
    {
        SmoothModule.DestroyInstance();
        SmoothModule.Instance.SetSmoothFpsConfig(99, 98);
        // Plays 17 seconds at 100 frames per second, 1700 steps above the limits of 99 and 98,
        // then 4 seconds at 20, 80 steps far below them. The module is updated by hand after each
        // step.
        foreach (var (seconds, rate) in new[] { (17, 100), (4, 20) })
            for (int frame = 0; frame < seconds * rate; frame++)
            {
                scripts.Stage.Step(delta: 1.0 / rate);
                SmoothModule.Instance.OnUpdate();
            }
    }
}
