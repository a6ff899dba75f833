using Xunit.Sdk;
using Xunit.v3;

// The client's managers are static, so tests that run in parallel would change them under each other.
[assembly: Parallelization(Mode = ParallelMode.None)]
