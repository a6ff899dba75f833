using Xunit.Sdk;
using Xunit.v3;

// The client's managers are static: a test beside the engine thread would change them under the one that is on it.
[assembly: Parallelization(Mode = ParallelMode.None)]
