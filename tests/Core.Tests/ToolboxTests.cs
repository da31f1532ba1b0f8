/*
 * Exercises the toolbox functions directly from C#: digests, reflection queries, lookups in the
 * object tree, a raycast, device values, the call chain, the file key and video extraction. Each
 * test gets its own Installation, which supplies the folders, stage, battery and log it needs and
 * is disposed afterwards. Static state that a test changes, such as the file key or the resource
 * service, is put back or dropped inside that test.
 */
using System.Reflection;
using System.Runtime.CompilerServices;
using Client.Core;
using Client.Res;
using Client.Toolbox;
using EbonEngine;

namespace Core.Tests;

public sealed class ToolboxTests : IDisposable
{
    readonly Installation client = new();
    public void Dispose() => client.Dispose();

    [Fact]
    public void Digests_are_lower_case_and_their_failures_name_the_operation()
    {
        Assert.Equal("d41d8cd98f00b204e9800998ecf8427e", Util.MD5Buffer([]));
        Assert.Equal("900150983cd24fb0d6963f7d28e17f72", Util.Md5file(Installation.Put(client.Writable, "a", "abc")));
        Assert.Equal("900150983cd24fb0d6963f7d28e17f72", Util.MD5Stream(new MemoryStream("abc"u8.ToArray())));
        // Assert.Throws accepts the exact type alone, so a missing file must surface as a plain
        // IOException and not as the derived FileNotFoundException.
        Assert.StartsWith("md5file() fail, error:", Assert.Throws<IOException>(() => Util.Md5file("missing")).Message);
        Assert.StartsWith("MD5Buffer() fail, error:", Assert.Throws<ArgumentException>(() => Util.MD5Buffer(null!)).Message);
        Assert.StartsWith("MD5Stream() fail, error:", Assert.Throws<IOException>(() => Util.MD5Stream(null!)).Message);
    }

    [Fact]
    public void Scripts_can_query_features_and_members()
    {
        Assert.True(Util.IsFunExist("FastBloom"));
        Assert.False(Util.IsFunExist("fastbloom"));
        Assert.True(Util.IsMemExist(typeof(Util), "GetChild") && Util.IsMemExist(typeof(Util),
            "sound_path") && Util.IsMemExist(typeof(HardWareQuality), "mHighQuality"));
        // InitEncryptKey can be called on Util, yet the query answers false for it, as it does for
        // an empty name.
        Assert.False(Util.IsMemExist(typeof(Util), "") || Util.IsMemExist(typeof(Util), "InitEncryptKey"));
        // Reflection throws this when a name matches more than one member, so an overloaded name
        // gives an exception and not true.
        Assert.Throws<AmbiguousMatchException>(() => Util.IsMemExist(typeof(Util), "PauseEditor"));
    }

    [Fact]
    public void Children_and_their_components_are_found_by_name()
    {
        var root = new GameObject("root");
        // The inactive child sits between the root and the camera's object, so the lookups below
        // must pass through inactive objects to succeed.
        var child = new GameObject("child", root.Transform) { Active = false };
        var camera = new GameObject("deep", child.Transform).Add<Camera>();
        // The search includes the object it starts from.
        Assert.Same(root, Util.GetChild(root, "root", false));
        Assert.Same(camera.GameObject, Util.GetChild(root, "deep", false));
        Assert.Null(Util.GetChild(root, "", true));
        // The list is read in pairs of object name and component type.
        Assert.Equal([camera], Util.GetControl(root, ["deep", "Camera"]));
        // One pair that can't be resolved empties the whole result, even though the camera of the
        // first pair was found. The log tells a missing component from a missing object.
        Assert.Empty(Util.GetControl(root, ["deep", "Camera", "child", "Camera"]));
        Assert.Equal("Can't find Camera int child", client.LogLines[^1]);
        Assert.Empty(Util.GetControl(root, ["deep", "Camera", "nobody", "Camera"]));
        Assert.Equal("Can't find Obj:nobody", client.LogLines[^1]);

        Util.SetObjectAndChildrenLayer(root, 7);
        Assert.Equal(7, camera.GameObject.Layer);
    }

    [Fact]
    public void A_raycast_returns_its_hit_point()
    {
        new GameObject("wall").Add<BoxCollider>();
        client.Stage.Step();
        // The box is one unit wide around the origin, so a ray coming from z = -5 enters it at z =
        // -0.5.
        Assert.Equal(1, Util.PhysicRaycast(0.25f, 0.125f, -5, 0, 0, 1, 10, -1, out float x, out float y, out float z));
        Assert.Equal((0.25f, 0.125f, -0.5f), (x, y, z));
        // With a length of 4 the ray ends at z = -1, short of the wall. A miss returns 0 and sets
        // the coordinate to 0.
        Assert.Equal(0, Util.PhysicRaycast(0, 0, -5, 0, 0, 1, 4, -1, out _, out _, out z));
        Assert.Equal(0, z);
    }

    /// <summary>
    /// 37 of 50 is 74 percent. A scale of -1 gives 50 here instead of a negative quotient, and
    /// having no battery at all counts as fully charged.
    /// </summary>
    [Theory]
    [InlineData(37, 50, 74), InlineData(37, -1, 50)]
    public void The_battery_charge_is_its_level_as_a_percentage_of_its_scale(int level, int scale, float percent)
    {
        client.Battery = (level, scale);
        Assert.Equal(percent, Util.GetBatteryLevel());
        client.Battery = null;
        Assert.Equal(100, Util.GetBatteryLevel());
    }

    [Fact]
    public void A_screen_without_a_DPI_uses_the_default()
    {
        client.Stage.Window.Resize(1920, 1080);
        client.Stage.Window.SetDpi(0);
        client.Stage.Step();
        // The diagonal of 1920 by 1080 is about 2203 pixels; 22.03 inches therefore means a
        // default of 100 DPI.
        Assert.Equal(22.03f, Util.GetDeviceScreenSize(), 0.01f);
    }

    /// <summary>
    /// The real chain is Outer, ResponseWrite, Inner. The expected text shows that ResponseWrite is
    /// left out of the list.
    /// </summary>
    [Fact]
    public void The_call_chain_lists_the_outermost_method_first() => Assert.EndsWith("Outer()->Inner()", Outer());

    /// <summary>
    /// NoInlining keeps a stack frame for each of the three methods, and the concatenation leaves
    /// work after the call, so it can't become a tail call that drops the caller's frame.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)] static string Outer() => ResponseWrite() + "";
    [MethodImpl(MethodImplOptions.NoInlining)] static string ResponseWrite() => Inner() + "";
    [MethodImpl(MethodImplOptions.NoInlining)] static string Inner() => Util.GetStackTraceModelName() + "";

    [Fact]
    public void The_file_key_comes_from_the_packages_name()
    {
        uint before = TextEncrypt.Key;
        client.PackageName = "ab";
        Util.InitEncryptKey();
        // The character codes of the name are added up: 97 + 98 = 195.
        Assert.Equal(195u, TextEncrypt.Key);
        TextEncrypt.Key = before;
    }

    [Fact]
    public void Videos_are_extracted_again_when_they_have_changed_and_a_download_replaces_them()
    {
        const string bundle = "assetbundle/android/videos/intro.ebon3d";
        Installation.Put(client.Package, "pack/rawpack/local_res.json", $$"""{"/{{bundle}}": {"size": 8, "md5": "", "version": 1} }""");
        Installation.Put(client.Package, bundle, "packaged");
        // The age of the packaged file decides about extraction, so the test sets each time stamp
        // itself instead of relying on the clock between two writes.
        File.SetLastWriteTimeUtc(Path.Combine(client.Package, bundle), DateTime.UtcNow.AddDays(-2));
        ResService.Instance.Reset();
        string file = Util.GetPlayableVideo("intro");
        Assert.Equal((client.Writable + "/assetbundle/android/videos/intro.mp4", "packaged"), (file, File.ReadAllText(file)));

        Installation.Put(client.Package, bundle, "edited");
        // This stamp is newer than the previous one but still older than the moment the first copy
        // was made. Comparing it with the time of extraction would miss the change.
        File.SetLastWriteTimeUtc(Path.Combine(client.Package, bundle), DateTime.UtcNow.AddDays(-1));
        Assert.Equal("edited", File.ReadAllText(Util.GetPlayableVideo("intro")));

        // The packaged file is now the newest by its stamp, and the download must win all the
        // same. Playing twice shows that the second call doesn't fall back to the packaged video.
        File.SetLastWriteTimeUtc(Path.Combine(client.Package, bundle), DateTime.UtcNow.AddDays(1));
        ResService.Instance.UpdateResData("/" + bundle, 2, "md5", "updated"u8.ToArray());
        for (int play = 0; play < 2; play++) Assert.Equal("updated", File.ReadAllText(Util.GetPlayableVideo("/" + bundle)));
        // For an unknown video a path still comes back, but no file exists there and the log names
        // the video.
        Assert.False(File.Exists(Util.GetPlayableVideo("nowhere")));
        Assert.Equal("[KeyPath]播放视频[nowhere]出错, 包内不存在视频", client.LogLines[^1]);
        // The databases are closed and the service dropped before Dispose ends the installation
        // they were opened in.
        ResService.Instance.CloseAllDB();
        ResService.DestroyInstance();
    }
}
