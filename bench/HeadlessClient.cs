using Client.Core;
using EbonEngine;
using Host;

namespace Bench;

/// <summary>The whole client on a stage, without a window or a GPU.</summary>
sealed class HeadlessClient : IDisposable
{
    readonly HostActivity host;

    public Stage Stage { get; } = new();

    /// <param name="package">The folder of a packed game.</param>
    public HeadlessClient(string package)
    {
        HostBridge.Activity = host = new HostActivity(new HostSettings(), new NoDesktop());
        Application.Folders = Application.Folders with { Package = package };
        Directory.CreateDirectory(Application.Folders.Writable);
        FirstScene.Build();
    }

    public void Dispose()
    {
        Stage.Dispose();
        host.Dispose();
    }
}
