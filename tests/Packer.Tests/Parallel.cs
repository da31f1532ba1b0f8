using Xunit.Sdk;
using Xunit.v3;

// The engine behind the static classes is a singleton, so tests cannot run in parallel.
[assembly: Parallelization(Mode = ParallelMode.None)]
