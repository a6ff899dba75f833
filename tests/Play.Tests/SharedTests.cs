using System.Reflection;
using Xunit.Sdk;
using Xunit.v3;

[assembly: TestFramework(typeof(Testing.SharedTests))]
[assembly: Parallelization(Mode = ParallelMode.None)]

namespace Testing;

/// <summary>
/// A process plays one game at a time, so ./test starts several on one folder: each does whatever test none has begun yet.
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
            // Begun last, they would keep one process busy when all others are done.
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
            // A collection with a definition of its own has something that is made once for all of its tests.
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

        /// <summary>False when another process has begun it.</summary>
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
