using System.Globalization;
using Cfg.G;
using Launcher;
using LocalServer;
using Net.Common;
using Script.Logo;
using Skeln.Localization;
using Xunit;

namespace Testing;

/// <summary>
/// Plays the real program. Its local server runs on the test's thread, and no frame begins while data is in transit: an answer takes no
/// game time, however busy the machine is.
/// </summary>
sealed class PlayDriver : GameDriver, IDisposable
{
    /// <summary>
    /// Number of sleeps after which data in transit counts as lost, or as held back by the fault script. Each takes a millisecond or
    /// two, and longer on a busy machine, where transfers take longer as well.
    /// </summary>
    const int MaxNaps = 1500;

    /// <summary>The same for a web request that isn't held back. The first one of a process is slow on a busy machine.</summary>
    const int MaxWebNaps = 60_000;

    /// <summary>Each test begins on the same Tuesday morning, so that the event calendar is always the same.</summary>
    static readonly DateTime FirstDay =
        DateTime.Parse(Environment.GetEnvironmentVariable("DAY") ?? "2026-10-06 09:00", CultureInfo.InvariantCulture);

    /// <summary>Shared by all servers, since none of them changes the shipped tables.</summary>
    static readonly Cfg.H.TableSet tables = new(new Cfg.H.FolderTableSource(Repo.Content));

    readonly int firstStage, seed;
    readonly Func<RemoteServer>? passFrame;
    LocalHost? host;
    int requestsHeldBack = Web.InFlight;

    /// <param name="firstStage">The stage at which a new character begins.</param>
    /// <param name="seed">Seeds the server's random numbers.</param>
    public PlayDriver(int firstStage = 1, int seed = 1)
    {
        (this.firstStage, this.seed) = (firstStage, seed);
        Host.SetDate(FirstDay);
        if (Tour.Language is { } language) LocalizationMgr.SetLocalizationLanguage(language);
        StartServer();
    }

    /// <summary>Creates a second player, whose server runs in the first player's process. Time advances for both together.</summary>
    /// <param name="passFrame">Steps a frame of the first player's game.</param>
    public PlayDriver(Func<RemoteServer> passFrame)
    {
        this.passFrame = passFrame;
        Host.SetDate(passFrame().Date);
        if (Tour.Language is { } language) LocalizationMgr.SetLocalizationLanguage(language);
    }

    /// <summary>The address and current time of the first player's server.</summary>
    public sealed record RemoteServer(string Url, DateTime Date);

    /// <summary>
    /// True if a second player has joined from another process. The driver can't see data arrive there, so it doesn't wait long.
    /// </summary>
    public bool HasGuest { get; set; }

    public LocalServer.World Server => host?.World ?? throw new InvalidOperationException("The server is stopped.");

    /// <summary>Records all messages in both directions.</summary>
    public Recorder Recorder => Server.Recorder;

    public FaultScript Script => Server.Script;

    /// <summary>The server's record of the first character of the first account.</summary>
    public Player Player => Server.FindPlayer(Server.Accounts.All[0].Characters[0].PlayerId)!;

    /// <summary>The server's record of the character that logged in last.</summary>
    public Player LastPlayed => Server.FindPlayer(Server.Accounts.All[0].Characters.MaxBy(character => character.LastLogin)!.PlayerId)!;

    /// <summary>Values that the entrance service adds to its answer or replaces in it.</summary>
    public Dictionary<string, object> Entrance => Feature<EntranceFeature>().ReplyOverrides;

    /// <summary>Whether the game has asked to quit or to restart.</summary>
    public bool WantsToQuit => App.WantsToQuit;
    public bool WantsToRestart => Relaunch.IsRequested;

    /// <summary>Names of the sounds that are audible now.</summary>
    public IEnumerable<string> Heard => Platform.World.Roots.SelectMany(root => root.AllBelow<AudioSource>())
        .Where(source => source is { IsPlaying: true, EffectiveVolume: > 0 }).Select(source => source.Sound!.Name);

    /// <summary>All active texts, as they were set.</summary>
    public IEnumerable<string> Words => Platform.World.Roots.SelectMany(root => root.AllBelow<Text>())
        .Where(text => text.IsRunning).Select(text => text.Value);

    /// <summary>Number of all scene objects, active or not.</summary>
    public int ObjectCount => CountObjectsExcept(static _ => false);

    /// <summary>Counts all scene objects except the given ones and everything below them.</summary>
    public int CountObjectsExcept(Func<SceneObject, bool> leftOut)
    {
        return Platform.World.Roots.Sum(Count);

        int Count(SceneObject node) => leftOut(node) ? 0 : 1 + node.Children.Sum(Count);
    }

    public T Feature<T>() where T : class => Server.Features.Get<T>();

    /// <summary>Gives the player a reward.</summary>
    public List<Amount> Grant(params IEnumerable<Amount> goods) => Feature<AssetFeature>().Grant(Player, goods);

    /// <summary>Loads the first scene. The game continues to boot in the following frames.</summary>
    public void Start()
    {
        if ((host?.Url ?? passFrame?.Invoke().Url) is { } url) Servers.UseLocalServer(url);
        Relaunch.IsRequested = false;
        Traffic.Reset();
        Startup.Prepare();
        Startup.Run();
        Log.Filter = LogLevel.Log;
    }

    /// <summary>
    /// Waits until the game can't continue without input. Frames without work pass faster than real time while other threads are still
    /// loading, so on a busy machine this can take many seconds of game time.
    /// </summary>
    public void UntilReady() => Within(180, () => GameState.GSSwitchMgr.CurrentState is GameState.GSGamePlay { IsReady: true });

    /// <summary>Starts the game for a <see cref="ScriptedPlayer"/>. The same seed gives the same fights.</summary>
    public void StartSeeded()
    {
        Start();
        UntilReady();
        Seconds(3);
        Dice.Seed(seed);
    }

    /// <summary>Waits until the main screen has the player's stage and the opening clouds are gone.</summary>
    public void UntilHud()
    {
        UntilReady();
        Within(10, () => Logic.LAdventure.I.IsAdventureAckBack && !IsShown("CloudEffect(Clone)"));
    }

    /// <summary>Steps frames until the condition holds. Fails after the given number of seconds of game time.</summary>
    public void Within(float seconds, Func<bool> condition)
    {
        for (float end = Clock.RealTime + seconds; !condition(); Step())
        {
            if (Clock.RealTime > end)
                Assert.Fail($"Still not true after {seconds} s.\n{string.Join('\n', Stage.Logged.Where(line => line.IsError))}");
        }
    }

    /// <summary>Reconnects a client on the main screen or logs it in again, and hides that from the recorder.</summary>
    public void Begin(Life life)
    {
        if (life == Life.New) return;

        if (life == Life.Reconnected)
        {
            ResumeWithoutConnection();
        }
        else
        {
            global::Script.Logo.Main.ReStart();
            UntilHud();
        }

        Recorder.Clear();
        Traffic.Reset();
    }

    /// <summary>Loses the connection while the game is paused. The client restores it by itself.</summary>
    public void ResumeWithoutConnection(Action? meanwhile = null)
    {
        Host.Pause(true);
        Player.Session!.Close();
        Within(5, () => !Common.GameServer.IsConnected);
        meanwhile?.Invoke();
        Seconds(1);
        Host.Pause(false);
        Seconds(1);
    }

    /// <summary>Marks all tutorials as seen, so that none covers what the test clicks.</summary>
    public void SkipGuides()
    {
        foreach (var guide in Enum.GetValues<Guide.TriggerGuideEnum>())
            Guide.GuideConfig.SaveGuideRecord($"{guide}_0");
    }

    /// <summary>Sets the player's name, so that the chat doesn't ask for one when it opens.</summary>
    public void ChooseName(string name = "Marigold")
    {
        Logic.LPlayer.I.ChangeNameReq(name);
        Within(10, () => Logic.LPlayer.I.FreeChangeNameTimes == 0);
    }

    /// <summary>Changes the player's hero of the given row's family to exactly that row, and returns the hero.</summary>
    public cspb.HeroData HeroAt(int row)
    {
        var tables = Player.Tables;
        int family = tables.Get<CR8Hero>(row).MutexId;
        var hero = Player.Heroes.All.First(hero => tables.RowOf(hero).MutexId == family);
        (hero.cfgId, hero.awake) = (row, 0);
        Feature<HeroFeature>().Recalculate(Player, hero);
        Player.Send(new cspb.HeroInfoNtf { heroes = [hero] });
        return hero;
    }

    /// <summary>Quits client and server, and starts both again with the same data folder and player.</summary>
    /// <param name="secondsAway">How far the clock advances in between.</param>
    /// <param name="isWelcomed">Whether a player who was away for long gets the summary of what has happened. By default nothing covers the
    /// main screen.</param>
    public void Restart(double secondsAway = 0, bool isWelcomed = false)
    {
        Quit(secondsAway);
        if (!isWelcomed && host?.World.Accounts.All is [_, ..])
            GamePlayerPrefs.RemoveData(Logic.Farewell.KeyOf(Player.Id));
        Start();
        UntilReady();
    }

    /// <summary>
    /// The first half of <see cref="Restart"/>: afterwards a new server is running, and the client waits for <see cref="Start"/>.
    /// </summary>
    public void Quit(double secondsAway = 0)
    {
        var back = Clock.UtcNow.AddSeconds(secondsAway);
        StopServer();
        Stage.Reopen();
        Host.SetDate(back);
        StartServer();
    }

    /// <summary>Starts a server with the ports and the saved data of the last one.</summary>
    public void StartServer() => host = passFrame != null ? null : LocalHost.Start(
        Servers.LocalOptions(Folders.Data, Repo.Content) with
        {
            Tables = tables,
            Record = true,
            Seed = seed,
            Development = true,
            FirstStage = firstStage
        });

    public void StopServer()
    {
        host?.Dispose();
        host = null;
    }

    public void Dispose()
    {
        // Close the client first, so that it doesn't notice the server's end.
        Skeln.NetMgr.DestroyConnectorAll();
        StopServer();
    }

    protected override void Step()
    {
        base.Step();
        if (passFrame == null) WaitForTraffic();
        else SyncWithHost(passFrame);
    }

    /// <summary>Data between two processes can't be tracked, so transfers take a few frames, as on a real network.</summary>
    void SyncWithHost(Func<RemoteServer> passFrame)
    {
        Host.SetDate(passFrame().Date);
        requestsHeldBack = Math.Min(requestsHeldBack, Web.InFlight);
        for (int naps = 0; naps == 0 || Web.InFlight > requestsHeldBack && naps < MaxNaps; naps++)
            Thread.Sleep(2);
        requestsHeldBack = Web.InFlight;
    }

    void WaitForTraffic()
    {
        int patience = HasGuest ? 10 : MaxNaps;
        for (int naps = 0; naps < (IsWebAnswerDue() ? MaxWebNaps : patience); naps++)
        {
            // Silence before the server's step means that it has received all requests; silence after it, that it has sent nothing new.
            bool wasQuiet = IsQuiet();
            host?.Step();
            if (wasQuiet && IsQuiet()) return;

            Thread.Sleep(1);
        }

        requestsHeldBack = Web.InFlight;
        Traffic.Reset();
    }

    bool IsWebAnswerDue() => Web.InFlight > requestsHeldBack && host?.World.Script.HasDelayedMessages == false;

    bool IsQuiet()
    {
        requestsHeldBack = Math.Min(requestsHeldBack, Web.InFlight);
        if (Traffic.InFlight < 0) Traffic.Reset();

        // A closing connection isn't traffic, but the socket knows about it before the receive thread does.
        bool isEnding = Common.GameServer.IsConnected && !Common.GameServer.CheckConnect();
        return Web.InFlight <= requestsHeldBack && Traffic.InFlight <= 0 && !isEnding;
    }
}
