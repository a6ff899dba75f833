using System.Runtime.CompilerServices;

namespace Testing;

/// <summary>What works in a client's first life must work in the others.</summary>
enum Life { New, Reconnected, LoggedInAgain }

/// <summary>Runs a test against the real program: a new client, a local server of its own and an empty data folder.</summary>
static class Play
{
    /// <summary>The test begins when the game has come as far as it does by itself.</summary>
    /// <param name="window">Needed only for pictures.</param>
    public static void AsNewPlayer(Action<PlayDriver> test, bool window = false) => BeforeStart(game =>
    {
        game.Start();
        game.UntilReady();
        test(game);
    }, window);

    /// <summary>
    /// The test begins on the main screen, with a player who has won the stages before that one. At 18 the whole menu is there.
    /// No offer of the shop opens by itself on this day.
    /// </summary>
    /// <param name="window">Needed only for pictures.</param>
    /// <param name="life">What the client has been through before. By default the test's name decides, so that every area has tests in
    /// each.</param>
    public static void AtStage(
        int stage, Action<PlayDriver> test, bool window = false, Life? life = null, [CallerMemberName] string name = "") => Stage.Run(() =>
    {
        using var game = new PlayDriver(stage);
        Logic.AutoOpenMgr.SkipToday();
        game.Start();
        game.UntilHud();
        game.Begin(life ?? (Life)(name.Sum(letter => letter) % Enum.GetValues<Life>().Length));
        test(game);
    }, window);

    /// <summary>Begins on the main screen of a new player, who has joined somebody else's server.</summary>
    /// <param name="passFrame">Lets a frame pass there.</param>
    public static void AtServerOf(Func<PlayDriver.Elsewhere> passFrame, Action<PlayDriver> test) => Stage.Run(() =>
    {
        using var game = new PlayDriver(passFrame);
        Logic.AutoOpenMgr.SkipToday();
        game.Start();
        game.UntilHud();
        test(game);
    }, window: true);

    /// <summary>The server runs, the client not yet: set faults and settings, then call <see cref="PlayDriver.Start"/>.</summary>
    /// <param name="content">Another folder of shipped files than the game's.</param>
    public static void BeforeStart(Action<PlayDriver> test, bool window = false, string? content = null) => Stage.Run(() =>
    {
        using var game = new PlayDriver();
        test(game);
    }, window, content);
}
