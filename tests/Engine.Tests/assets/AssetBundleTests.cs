/*
 * Writes assets with BundleWriter, opens the bytes with AssetBundle from disk or memory, and
 * checks loading, lifetime and the refusal of bad data. Bundle and Save build the input, and Wait
 * polls background requests on the test's own thread. ChainLink assets form reference chains and
 * cycles for the nesting tests. Damaged input may end only in an InvalidDataException that names
 * the file, which TryToRead enforces for truncated and altered copies.
 */
using System.Runtime.CompilerServices;
using System.Text;
using EbonEngine;

namespace Engine.Tests;

/// <summary>An asset that needs another one.</summary>
public sealed partial class ChainLink : DataAsset
{
    /// <summary>
    /// Stored in the bundle as a reference, so links can form chains of a chosen length or a closed
    /// circle.
    /// </summary>
    [Stored] public DataAsset? Next;
    /// <summary>
    /// Set by the initializer on whichever thread creates the instance, and not marked as stored,
    /// so after loading it tells where the asset was constructed.
    /// </summary>
    public readonly int Thread = Environment.CurrentManagedThreadId;
}

public sealed class AssetBundleTests : IDisposable
{
    readonly Stage stage = new();
    readonly string folder = Directory.CreateTempSubdirectory("bundles").FullName;

    public void Dispose()
    {
        stage.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    static TextAsset Text(string name, string text) => new(name, Encoding.UTF8.GetBytes(text));

    static byte[] Bundle(string name, params EngineObject[] assets)
    {
        var writer = new BundleWriter(name);
        // The asset's own name is its key in the bundle, and the first asset added is the one that
        // Main returns.
        foreach (var asset in assets) writer.Add(asset.Name, asset);
        return writer.ToArray();
    }

    /// <summary>
    /// The numbers 0 to 499 on separate lines: 1390 digits and 499 line breaks, 1889 characters in
    /// all.
    /// </summary>
    static readonly string Long = string.Join('\n', Enumerable.Range(0, 500));

    string Save(byte[] bundle)
    {
        // The path is the same for each call, so a second Save in one test overwrites the first
        // bundle.
        string path = Path.Combine(folder, "test.ebon3d");
        File.WriteAllBytes(path, bundle);
        return path;
    }

    [Fact]
    public void A_bundle_gives_its_assets_from_disk_and_from_memory()
    {
        byte[] file = Bundle("ui/texts", Text("first", "一"), Text("second", Long));
        foreach (var bundle in (AssetBundle[])[AssetBundle.Open(Save(file)), AssetBundle.Open(file, "memory")])
        {
            Assert.Equal("ui/texts", bundle.Name);
            Assert.Equal("一", ((TextAsset)bundle.Main!).Text);
            Assert.Equal(Long, bundle.Load<TextAsset>("second")!.Text);
            // Load and LoadAll must return the same object, so an asset that is already loaded is
            // not read a second time.
            Assert.Same(bundle.Load("second"), bundle.LoadAll()[1]);
            Assert.True(bundle.Contains("first"));
            Assert.False(bundle.Contains("FIRST"));
            Assert.Null(bundle.Load("third"));
            Assert.Empty(bundle.ScenePaths);
        }
    }

    [Fact]
    public void A_background_request_completes_when_the_main_thread_polls_it()
    {
        var opening = AssetBundle.OpenInBackground(Save(Bundle("a", Text("x", "1"), Text("y", "2"), new ChainLink { Name = "link" })));
        Wait(opening);
        // The four requests are all started before any is waited for, so they overlap, and two of
        // them ask for the same asset "y".
        var one = opening.Result!.LoadInBackground("y", typeof(TextAsset));
        var absent = opening.Result.LoadInBackground("z", typeof(TextAsset));
        var link = opening.Result.LoadInBackground("link", typeof(ChainLink));
        var all = opening.Result.LoadAllInBackground();
        Wait(one);
        Wait(absent);
        Wait(link);
        Wait(all);
        Assert.Equal("2", ((TextAsset)one.Result!).Text);
        // An absent name completes with a null result, whereas a missing bundle file below also
        // sets Error.
        Assert.Null(absent.Result);
        // The request runs in the background, but the asset must be constructed on the thread that
        // polls it.
        Assert.Equal(Environment.CurrentManagedThreadId, ((ChainLink)link.Result!).Thread);
        Assert.Same(one.Result, all.Result![1]);

        var missing = AssetBundle.OpenInBackground(Path.Combine(folder, "nowhere"));
        Wait(missing);
        Assert.Null(missing.Result);
        Assert.Contains("nowhere", missing.Error);
    }

    [Fact]
    public void A_bundle_closed_too_early_ends_its_requests_with_an_error()
    {
        var bundle = AssetBundle.Open(Save(Bundle("a", Text("x", "1"))));
        bundle.Close(keepLoaded: true);
        // The request is made after the close, and it must still become done and carry an error
        // instead of throwing or waiting forever.
        var late = bundle.LoadInBackground("x", typeof(TextAsset));
        Wait(late);
        Assert.Contains("was closed", late.Error);
    }

    /// <summary>
    /// SpinUntil reads Done again and again on the calling thread, which is the polling that lets a
    /// request complete. After 60 seconds it returns false and the assertion fails, so a stuck
    /// request cannot hang the run.
    /// </summary>
    static void Wait(Wait request) => Assert.True(SpinWait.SpinUntil(() => request.Done, 60_000));

    [Fact]
    public void Assets_outlive_their_bundle_or_are_destroyed_with_it()
    {
        string path = Save(Bundle("a", Text("x", "1"), Text("y", "2")));
        var (kept, ended) = (AssetBundle.Open(path), AssetBundle.Open(path));
        EngineObject[] keptTexts = kept.LoadAll(), endedTexts = ended.LoadAll();
        // Two bundles opened from one file have separate instances, so closing one with its assets
        // cannot destroy those of the other.
        Assert.Empty(keptTexts.Intersect(endedTexts));

        kept.Close(keepLoaded: true);
        ended.Close(keepLoaded: false);
        // The variables still hold references. The comparison is true because a destroyed engine
        // object equals null.
        Assert.True(kept == null && ended == null);
        Assert.Equal([true, true, false, false], keptTexts.Concat(endedTexts).Select(static text => text != null));
    }

    [Fact]
    public void A_destroyed_or_collected_asset_is_loaded_again()
    {
        var bundle = AssetBundle.Open(Save(Bundle("a", Text("x", "1"))));
        // The first asset is destroyed and the second only forgotten. Instance ids are compared
        // because an int, unlike a reference, does not keep the asset alive.
        int ended = LoadOnce(bundle, end: true), forgotten = LoadOnce(bundle, end: false);
        Assert.NotEqual(ended, forgotten);

        AssetBundle.CollectUnused();
        GC.Collect();
        Assert.NotEqual(forgotten, LoadOnce(bundle, end: false));
    }

    /// <summary>A separate method, so that no reference stays on the stack.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    static int LoadOnce(AssetBundle bundle, bool end)
    {
        var asset = bundle.Load("x")!;
        if (end) EngineObject.DestroyNow(asset);
        return asset.InstanceId;
    }

    [Fact]
    public void The_same_assets_give_the_same_bytes()
    {
        // The two materials receive their keywords in opposite order, so the order of adding must
        // not reach the file.
        Assert.Equal(Bundle("a", Text("x", Long), Paint("GRAY", "CLIPPED")), Bundle("a", Text("x", Long), Paint("CLIPPED", "GRAY")));

        static Material Paint(params string[] keywords)
        {
            var paint = new Material(Shader.Find("Unlit")) { Name = "paint" };
            foreach (string keyword in keywords) paint.Keywords.Add(keyword);
            return paint;
        }
    }

    [Fact]
    public void Reference_cycles_and_excessive_nesting_are_rejected_on_writing()
    {
        // Two closed links need each other, a then b then a, and the message spells out that path.
        Assert.Contains("need each other: a, b, a", Refusal(Chain(2, closed: true)));
        // An open chain of 33 is one over the limit, and the chain of 32 below is written and read
        // back.
        Assert.Contains("more than 32 assets", Refusal(Chain(33, closed: false)));
        var bundle = AssetBundle.Open(Written(Chain(32, closed: false)), "chain");
        Assert.NotNull(bundle.Main);

        GameObject[] nested = [new("0")];
        // Each object becomes the child of the one before, which gives 256 levels, named 0 to 255.
        for (int i = 1; i < 256; i++) nested = [.. nested, new(i.ToString(), nested[^1].Transform)];
        Assert.NotNull(AssetBundle.Open(Written(nested[0]), "nested").Main);
        // Hung below the deepest object, this makes level 257, the first to be refused.
        _ = new GameObject("one more", nested[^1].Transform);
        Assert.Contains("one more is nested too deeply", Refusal(nested[0]));

        static string Refusal(params EngineObject[] assets) => Assert.Throws<InvalidDataException>(() => Written(assets)).Message;
        static byte[] Written(params EngineObject[] assets)
        {
            var writer = new BundleWriter("chain");
            foreach (var asset in assets) writer.Add(asset.Name, asset);
            return writer.ToArray();
        }
        static EngineObject[] Chain(int length, bool closed)
        {
            // Up to 26 links get single letters, so that the expected message can be written out;
            // longer chains get numbers.
            var links = Enumerable.Range(0, length).Select(i => new ChainLink { Name = length <= 26 ? ((char)('a' + i)).ToString() : $"{i}" }).ToArray();
            // The last link points back to the first if the chain is closed, and to nothing
            // otherwise. With length 2 and closed, a points to b and b to a.
            for (int i = 0; i < length; i++) links[i].Next = i + 1 < length ? links[i + 1] : closed ? links[0] : null;
            return links;
        }
    }

    [Fact]
    public void A_reference_cycle_in_a_damaged_bundle_always_fails_and_affects_no_other_bundle()
    {
        var last = new ChainLink { Name = "last" };
        var writer = new BundleWriter("chain");
        writer.Add("head", new ChainLink { Name = "head", Next = last });
        writer.Add("last", last);
        // Both names have four letters, so one can overwrite the other without shifting any length
        // or offset.
        byte[] whole = writer.ToArray(), damaged = [.. whole];
        "head"u8.CopyTo(damaged.AsSpan(whole.AsSpan().IndexOf("last"u8))); // the head now references itself
        var bundle = AssetBundle.Open(damaged, "damaged");
        // Forty tries are more than the 32 links a chain may have, so a nesting count left raised
        // by a failed load would change the message here or break the intact bundle below.
        for (int i = 0; i < 40; i++) Assert.Contains("circle", Assert.Throws<InvalidDataException>(() => bundle.Main).Message);
        Assert.Equal("last", ((ChainLink)AssetBundle.Open(whole, "whole").Main!).Next!.Name);
    }

    [Fact]
    public void A_truncated_bundle_fails_and_other_damage_causes_at_most_an_error_that_names_the_file()
    {
        byte[] whole = Bundle("a", Text("x", Long), Text("y", "short"), Text("z", ""));
        // Each shorter prefix, from 0 bytes to one byte less than the whole, must fail.
        for (int length = 0; length < whole.Length; length++) TryToRead(whole[..length], mustFail: true);

        // The fixed seed keeps a failure repeatable.
        var random = new Random(1);
        long before = GC.GetAllocatedBytesForCurrentThread();
        int rounds = 0;
        for (int at = 0; at < whole.Length; at++)
            foreach (byte damage in (byte[])[0, 0xff, 0x7f, (byte)random.Next(256)])
            {
                byte[] damaged = [.. whole];
                damaged[at] = damage;
                // A new value may equal the old byte or hit a spot that still reads well, so
                // success is allowed here.
                TryToRead(damaged, mustFail: false);
                rounds++;
            }
        // The average per round must stay within 2 MB, which a damaged length that was believed
        // and allocated would exceed.
        Assert.InRange((GC.GetAllocatedBytesForCurrentThread() - before) / rounds, 0, 2_000_000);
    }

    static void TryToRead(byte[] file, bool mustFail)
    {
        // Stays null if Open itself throws, and then there is nothing to close.
        AssetBundle? bundle = null;
        try
        {
            bundle = AssetBundle.Open(file, "damaged.ebon3d");
            bundle.LoadAll();
            // A failure here is an xUnit exception, which the catch below does not take, so a
            // truncated file that loads fails the test.
            Assert.False(mustFail);
        }
        catch (InvalidDataException e) { Assert.Contains("damaged.ebon3d", e.Message); }
        finally { bundle?.Close(keepLoaded: false); }
    }
}
