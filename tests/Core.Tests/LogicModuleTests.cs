using System.Reflection;
using System.Reflection.Emit;
using System.Security.Cryptography;
using Client.Core;
using Client.Start;
using EbonEngine;

namespace Core.Tests;

public sealed class LogicModuleTests : IDisposable
{
    readonly Installation client = new();
    readonly ECDsa publisher = ECDsa.Create(ECCurve.NamedCurves.nistP256), stranger = ECDsa.Create(ECCurve.NamedCurves.nistP256);
    string Staged => client.Writable + "/misc/android/kroLogic.bytes.new";
    string Status => File.ReadAllText(client.Writable + "/dll_status.txt");

    public LogicModuleTests()
    {
        client.Stage.ErrorsFail = false;
        Installation.Put(client.Package, "misc/android/kroLogic.pem", publisher.ExportSubjectPublicKeyInfoPem());
        File.WriteAllBytes(client.Package + "/misc/android/kroLogic.bytes", LogicModule.Encode(Module("packaged")));
        Directory.CreateDirectory(client.Writable + "/misc/android");
    }

    public void Dispose()
    {
        publisher.Dispose();
        stranger.Dispose();
        client.Dispose();
    }

    /// <summary>An assembly of that name with a main component of its own.</summary>
    static byte[] Module(string name)
    {
        var assembly = new PersistedAssemblyBuilder(new AssemblyName(name), typeof(object).Assembly);
        assembly.DefineDynamicModule(name).DefineType(nameof(yClientProxy), TypeAttributes.Public, typeof(ScriptBehaviour)).CreateType();
        var bytes = new MemoryStream();
        assembly.Save(bytes);
        return bytes.ToArray();
    }

    /// <summary>The assembly that the main component came from.</summary>
    string? Start()
    {
        var start = new GameObject("start").Add<MainStart>();
        start.ForceUseDll = true;
        client.Stage.Step();
        return start.GameObject.Get(nameof(yClientProxy))?.GetType().Assembly.GetName().Name;
    }

    [Theory]
    [InlineData(false, false, "packaged", "packaged")]
    [InlineData(true, true, "packaged", "packaged")]
    [InlineData(true, false, "staged", "packaged")]
    [InlineData(false, true, "staged", "staged")]
    public void A_replace_module_is_used_for_one_start_and_an_update_module_for_all(bool replace, bool update, string first, string second)
    {
        File.WriteAllBytes(Staged, LogicModule.Sign(LogicModule.Encode(Module("staged")), publisher));
        DllStatus.SetDllStatus(replace, update);
        Assert.Equal((first, second), (Start(), Start()));
    }

    [Fact]
    public void Without_the_publishers_signature_a_staged_module_never_runs()
    {
        byte[] module = LogicModule.Encode(Module("staged"));
        foreach (byte[] forged in (byte[][])[module, LogicModule.Sign(module, stranger), [1, 2, 3], []])
        {
            File.WriteAllBytes(Staged, forged);
            DllStatus.SetDllStatus(false, true);
            Assert.Equal("packaged", Start());
        }
        File.Delete(client.Package + "/misc/android/kroLogic.pem");
        File.WriteAllBytes(Staged, LogicModule.Sign(module, publisher));
        Assert.Equal("packaged", Start());
    }

    [Fact]
    public void A_signed_module_that_fails_to_load_falls_back_to_the_packaged_one()
    {
        File.WriteAllBytes(Staged, LogicModule.Sign(LogicModule.Encode("no assembly"u8), publisher));
        DllStatus.SetDllStatus(true, false);
        Assert.Equal("packaged", Start());
        Assert.Equal("{\n  \"Replace\": false,\n  \"Update\": false\n}", Status);
        Assert.Contains(client.LogLines, line => line.StartsWith("Load assembly failed; error: "));

        File.WriteAllText(client.Writable + "/dll_status.txt", "{ \"Replace\": tr");
        File.WriteAllText(client.Package + "/misc/android/kroLogic.bytes", "noise");
        Assert.Null(Start());
        Assert.Contains("Inflate dll error", client.LogLines);
    }
}
