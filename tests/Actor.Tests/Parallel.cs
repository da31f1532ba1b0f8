using Xunit.Sdk;
using Xunit.v3;

// Nearly every test waits for a client in a process of its own, so classes run side by side.
[assembly: Parallelization(MaxThreads = 4)]

namespace Actor.Tests;

/// <summary>Tests that run an engine in this process. There is one engine at a time, so they run alone.</summary>
[CollectionDefinition(DisableParallelization = true)]
public class InProcess;
