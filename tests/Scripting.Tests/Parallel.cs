using Xunit.Sdk;
using Xunit.v3;

// Only one Lua state can be open, so the tests of this assembly run sequentially.
[assembly: Parallelization(Mode = ParallelMode.None)]
