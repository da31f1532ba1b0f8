using Xunit.Sdk;
using Xunit.v3;

// One Lua state lives at a time, so the tests of this assembly run one after the other.
[assembly: Parallelization(Mode = ParallelMode.None)]
