using System.Reflection;
using Xunit.Sdk;
using Xunit.v3;

[assembly: TestFramework(typeof(Testing.SharedTests))]
[assembly: Parallelization(Mode = ParallelMode.None)]

namespace Testing;

/// <summary>
/// A process can only play one game at a time, so ./test starts several processes with one shared folder. Each runs the tests that no other
/// process has started yet.
/// </summary>
sealed class SharedTests : XunitTestFramework
{
    protected override ITestFrameworkExecutor CreateExecutor(Assembly assembly) =>
        new Executor(new XunitTestAssembly(assembly, configFilePath: null));

    sealed class Executor(IXunitTestAssembly assembly) : XunitTestFrameworkExecutor(assembly)
    {
        public override async ValueTask RunTestCases(
            IReadOnlyCollection<IXunitTestCase> tests, IMessageSink sink, ITestFrameworkExecutionOptions options, CancellationToken cancel)
        {
            // Started last, a long test would keep one process busy while all others are done.
            var longFirst = tests.OrderByDescending(test => test.Traits.ContainsKey("Long")).ToArray();
            await new Runner().Run(TestAssembly, longFirst, sink, options, cancel);
        }
    }

    sealed class Runner : XunitTestAssemblyRunner
    {
        static readonly string? begun = Environment.GetEnvironmentVariable("BEGUN_TESTS");

        protected override async ValueTask<RunSummary> RunTestCollection(
            XunitTestAssemblyRunnerContext context, IXunitTestCollection collection, IReadOnlyCollection<IXunitTestCase> tests)
        {
            // A collection with its own definition shares something that is created once for all of its tests.
            if (begun == null || collection.CollectionDefinition != null)
                return Begin(collection.UniqueID) ? await base.RunTestCollection(context, collection, tests) : new();

            var summary = new RunSummary();
            foreach (var test in tests)
            {
                if (Begin(test.UniqueID))
                    summary.Aggregate(await base.RunTestCollection(context, collection, [test]));
            }

            return summary;
        }

        /// <summary>Returns false if another process has already started it.</summary>
        static bool Begin(string id)
        {
            if (begun == null) return true;

            string mark = Path.Combine(begun, id);
            try
            {
                File.Open(mark, FileMode.CreateNew).Dispose();
                return true;
            }
            catch (IOException) when (File.Exists(mark))
            {
                return false;
            }
        }
    }
}
