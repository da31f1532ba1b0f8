using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Bench;

/// <summary>Compiles the C baselines of benchmarks. Needs a C compiler.</summary>
static class CompiledC
{
    /// <summary>Compiles the source into a shared library and loads it.</summary>
    public static nint Load(string source)
    {
        string library = Path.Combine(Path.GetTempPath(), $"bench-{Environment.ProcessId}-{source.GetHashCode():x}.so");
        using (var compiler = Process.Start(new ProcessStartInfo("cc",
            ["-O2", "-shared", "-fPIC", "-x", "c", "-", "-o", library]) { RedirectStandardInput = true })!)
        {
            compiler.StandardInput.Write(source);
            compiler.StandardInput.Close();
            compiler.WaitForExit();
        }
        nint loaded = NativeLibrary.Load(library);
        File.Delete(library);
        return loaded;
    }
}
