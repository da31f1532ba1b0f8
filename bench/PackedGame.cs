using Fixtures;
using Packer;

namespace Bench;

/// <summary>Games that benchmarks play, packed from their sources when these have changed.</summary>
static class PackedGame
{
    public static string Sample() => Pack("sample", "out/bench/sample");

    /// <summary>
    /// Returns the folder of the package. The arguments are relative to the repository's root. Call it before the benchmark creates an
    /// engine, since the packer uses one too.
    /// </summary>
    public static string Pack(string sources, string output)
    {
        Package.Build(TestFolders.InRepository(sources), TestFolders.InRepository(output));
        return TestFolders.InRepository(output + "/package");
    }
}
