/*
 * Provides what the socket tests share: an RSA key pair, clean-ups, a check for leftover threads,
 * and handlers that record callbacks. xUnit creates an instance for each test and disposes it
 * afterwards, which runs the registered clean-ups and then waits for the library's threads to end.
 * Callbacks can come from other threads, so the handlers use concurrent collections and the tests
 * wait for a result with a time limit.
 */
global using Crypto;
global using Helper;
global using Net.Common;
global using Skeln;
using System.Collections.Concurrent;

// The tests count the library's threads, so they must not run in parallel.
[assembly: CollectionBehavior(CollectionBehavior.CollectionPerAssembly)]

namespace Net.Tests;

/// <summary>Fails a test that leaves a thread of the library behind.</summary>
public abstract class SocketTest : IDisposable
{
    protected static readonly string PrivateKey;
    protected static readonly string PublicKey;

    readonly List<Action> cleanUps = [];

    /// <summary>
    /// The static constructor runs once, so all tests derived from this class share one key pair.
    /// </summary>
    static SocketTest()
    {
        Log.ToConsole = false;
        Rsa.Key(out PrivateKey, out PublicKey);
    }

    public static void Until(Func<bool> condition) =>
        Assert.True(SpinWait.SpinUntil(condition, TimeSpan.FromSeconds(30)), "Timed out.");

    public void Dispose()
    {
        foreach (var cleanUp in cleanUps) cleanUp();
        AssertNoThreadsLeft();
    }

    protected void Finally(Action cleanUp) => cleanUps.Add(cleanUp);

    protected static void AssertNoThreadsLeft()
    {
        // Linux lists the threads of a process in this folder. On other systems nothing is
        // checked.
        if (OperatingSystem.IsLinux()) Until(() => !Directory.GetDirectories("/proc/self/task").Any(IsNetThread));
    }

    /// <summary>
    /// The same length and seed give the same bytes again, so a test can rebuild what it expects
    /// instead of storing it.
    /// </summary>
    protected static byte[] RandomBytes(int length, int seed = 0)
    {
        byte[] bytes = new byte[length];
        new Random(seed).NextBytes(bytes);
        return bytes;
    }

    static bool IsNetThread(string task)
    {
        try
        {
            // The file holds the name of the thread, and the check relies on the prefix that the
            // library gives its threads.
            return File.ReadAllText(Path.Combine(task, "comm")).StartsWith("Net ");
        }
        catch (IOException)
        {
            return false; // The thread has just ended.
        }
    }
}

/// <summary>Records the callbacks of a connection.</summary>
class RecordingHandler : IHandlerMessage
{
    public const string Opened = "initialize connected";
    public const string Ended = Opened + " disconnected close";
    public const string Failed = "failed close";

    readonly ConcurrentQueue<string> events = [];
    readonly BlockingCollection<byte[]> bodies = [];

    public IConnection Connection { get; private set; } = null!;
    public string Events => string.Join(' ', events);
    public int Waiting => bodies.Count;

    public byte[] Next() => bodies.TryTake(out byte[]? body, TimeSpan.FromSeconds(30)) ? body : throw new TimeoutException(Events);

    public void Await(string expected)
    {
        // The text only grows, so waiting for its length is enough before the exact comparison.
        // The second condition reports an early end at once: "failed close" is shorter than
        // "initialize connected" and would otherwise use up the full 30 seconds.
        SocketTest.Until(() => Events.Length >= expected.Length || Events.EndsWith("close"));
        Assert.Equal(expected, Events);
    }

    public virtual void HandleInitialize(IConnection conn)
    {
        Connection = conn;
        events.Enqueue("initialize");
    }

    public void HandleConnected(bool success) => events.Enqueue(success ? "connected" : "failed");
    public virtual void Handle(byte[] message) => bodies.Add(message);
    public void HandleDisconnected() => events.Enqueue("disconnected");
    public void HandleClose() => events.Enqueue("close");
}

sealed class Echo : RecordingHandler
{
    /// <summary>
    /// Messages go back to the sender and are not queued, so Next has nothing to return here.
    /// </summary>
    public override void Handle(byte[] message) => Connection.Send(message);
}

sealed class Faulty : RecordingHandler
{
    public override void HandleInitialize(IConnection conn)
    {
        // Recording comes before the exception, so the events still show that the handler was
        // initialized.
        base.HandleInitialize(conn);
        throw new InvalidOperationException("Not today.");
    }
}
