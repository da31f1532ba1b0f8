using Xunit.Sdk;
using Xunit.v3;

// The engine that the static classes speak for is one per process.
[assembly: Parallelization(Mode = ParallelMode.None)]
