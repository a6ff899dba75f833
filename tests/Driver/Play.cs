using System.Runtime.CompilerServices;
using Xunit;

namespace Testing;

/// <summary>What a client has been through before the test. Everything must work in all three cases.</summary>
enum Life { New, Reconnected, LoggedInAgain }

/// <summary>Runs a test against the real program: a new client with its own local server and an empty data folder.</summary>
static class Play
{
    static readonly string? lifeOverride = Environment.GetEnvironmentVariable("LIFE");

    /// <summary>Starts the test once the game can't continue without input.</summary>
    /// <param name="window">Only needed for pictures.</param>
    public static void AsNewPlayer(Action<PlayDriver> test, bool window = false) => BeforeStart(game =>
    {
        game.Start();
        game.UntilReady();
        test(game);
    }, window);

    /// <summary>
    /// Starts the test on the main screen, with a player who has won all earlier stages. From stage 18 on, the whole menu is unlocked. No
    /// shop offer opens by itself on this day.
    /// </summary>
    /// <param name="window">Only needed for pictures.</param>
    /// <param name="life">
    /// What the client has been through before. By default, it depends on the test's name, so that every area has tests for each case. The
    /// environment variable LIFE overrides the default.
    /// </param>
    public static void AtStage(
        int stage, Action<PlayDriver> test, bool window = false, Life? life = null, [CallerMemberName] string name = "")
    {
        var resolvedLife = life ?? LifeOf(name);
        if (life == null && TestContext.Current is { TestOutputHelper: { } output, TestMethod: { } method })
            output.WriteLine($"To reproduce: LIFE={resolvedLife} ./test Play {method.MethodName}");
        Stage.Run(() =>
        {
            using var game = new PlayDriver(stage);
            Logic.AutoOpenMgr.SkipToday();
            game.Start();
            game.UntilHud();
            game.Begin(resolvedLife);
            test(game);
        }, window);
    }

    /// <summary>Starts the test on the main screen of a new player who has joined another player's server.</summary>
    /// <param name="passFrame">Steps a frame of the other player's game.</param>
    public static void AsGuest(Func<PlayDriver.RemoteServer> passFrame, Action<PlayDriver> test) => Stage.Run(() =>
    {
        using var game = new PlayDriver(passFrame);
        Logic.AutoOpenMgr.SkipToday();
        game.Start();
        game.UntilHud();
        test(game);
    }, window: true);

    /// <summary>The server is running, but not the client: set faults and settings, then call <see cref="PlayDriver.Start"/>.</summary>
    /// <param name="content">Replaces the game's content folder.</param>
    public static void BeforeStart(Action<PlayDriver> test, bool window = false, string? content = null) => Stage.Run(() =>
    {
        using var game = new PlayDriver();
        test(game);
    }, window, content);

    static Life LifeOf(string test) => lifeOverride == null
        ? (Life)(test.Sum(letter => letter) % Enum.GetValues<Life>().Length)
        : Enum.Parse<Life>(lifeOverride);
}
