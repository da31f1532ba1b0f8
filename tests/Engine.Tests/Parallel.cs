using Xunit.Sdk;
using Xunit.v3;

// Engine.Current is global, so tests cannot run in parallel.
[assembly: Parallelization(Mode = ParallelMode.None)]
