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
/// Plays the real program. Its local server works on the test's thread, and no frame begins while bytes are under way: an answer takes no
/// game time, however busy the machine is.
/// </summary>
sealed class PlayDriver : GameDriver, IDisposable
{
    /// <summary>
    /// Naps after which what is under way counts as lost, or as held back by the fault script. They are a millisecond long, and longer on a
    /// busy machine, where bytes take longer, too.
    /// </summary>
    const int Patience = 1500;

    /// <summary>The same for a web request that nothing holds back. The first of a process is slow on a busy machine.</summary>
    const int WebPatience = 60_000;

    /// <summary>
    /// Each test begins on the same Tuesday morning, so that what the calendar brings is the same on every day that it runs.
    /// </summary>
    static readonly DateTime FirstDay =
        DateTime.Parse(Environment.GetEnvironmentVariable("DAY") ?? "2026-10-06 09:00", CultureInfo.InvariantCulture);

    /// <summary>No server changes what the shipped tables say, so each finds what the earlier ones have read.</summary>
    static readonly Cfg.H.TableSet tables = new(new Cfg.H.FolderTableSource(Repo.Content));

    readonly int firstStage, seed;
    readonly Func<Elsewhere>? passFrame;
    LocalHost? host;
    int requestsHeldBack = Web.UnderWay;

    /// <param name="firstStage">Where a new character begins.</param>
    /// <param name="seed">Of the server's chance.</param>
    public PlayDriver(int firstStage = 1, int seed = 1)
    {
        (this.firstStage, this.seed) = (firstStage, seed);
        Host.SetDate(FirstDay);
        if (Tour.Language is { } language) LocalizationMgr.SetLocalizationLanguage(language);
        StartServer();
    }

    /// <summary>A second player: the server runs in another player's process, and time passes for both.</summary>
    /// <param name="passFrame">Lets a frame pass there.</param>
    public PlayDriver(Func<Elsewhere> passFrame)
    {
        this.passFrame = passFrame;
        Host.SetDate(passFrame().Date);
        if (Tour.Language is { } language) LocalizationMgr.SetLocalizationLanguage(language);
    }

    /// <summary>Where the other player's server is, and how late it is there.</summary>
    public sealed record Elsewhere(string Url, DateTime Date);

    /// <summary>What the server sends to a player in another process is never seen to arrive, so nothing waits for it for long.</summary>
    public bool HasGuest { get; set; }

    public LocalServer.World Server => host?.World ?? throw new InvalidOperationException("The server is stopped.");

    /// <summary>Every message that came or went.</summary>
    public Recorder Recorder => Server.Recorder;

    public FaultScript Script => Server.Script;

    /// <summary>The server's record of the first character of the first account.</summary>
    public Player Player => Server.FindPlayer(Server.Accounts.All[0].Characters[0].PlayerId)!;

    /// <summary>That of the character which was entered last.</summary>
    public Player LastPlayed => Server.FindPlayer(Server.Accounts.All[0].Characters.MaxBy(character => character.LastLogin)!.PlayerId)!;

    /// <summary>Values that the entrance adds to its reply.</summary>
    public Dictionary<string, object> Entrance => Feature<EntranceFeature>().Announced;

    /// <summary>The game has asked to end, or to end and start again.</summary>
    public bool WantsToQuit => App.WantsToQuit;
    public bool WantsToRestart => Relaunch.IsRequested;

    /// <summary>The sounds that somebody with speakers would hear now.</summary>
    public IEnumerable<string> Heard => Platform.World.Roots.SelectMany(root => root.AllBelow<AudioSource>())
        .Where(source => source is { IsPlaying: true, Loudness: > 0 }).Select(source => source.Sound!.Name);

    /// <summary>All texts that are switched on, as they were set.</summary>
    public IEnumerable<string> Words => Platform.World.Roots.SelectMany(root => root.AllBelow<Text>())
        .Where(text => text.IsRunning).Select(text => text.Value);

    /// <summary>All scene objects, shown or not.</summary>
    public int ObjectCount => CountWithout(static _ => false);

    /// <summary>The same, but for some with all that is below them.</summary>
    public int CountWithout(Func<SceneObject, bool> leftOut)
    {
        return Platform.World.Roots.Sum(Count);

        int Count(SceneObject node) => leftOut(node) ? 0 : 1 + node.Children.Sum(Count);
    }

    public T Feature<T>() where T : class => Server.Features.Get<T>();

    /// <summary>Gives the player something, as a reward.</summary>
    public List<Amount> Grant(params IEnumerable<Amount> goods) => Feature<AssetFeature>().Grant(Player, goods);

    /// <summary>Loads the first scene. The boot goes on with the frames.</summary>
    public void Start()
    {
        if ((host?.Url ?? passFrame?.Invoke().Url) is { } url) Servers.PointAt(url);
        Relaunch.IsRequested = false;
        Traffic.Forget();
        Startup.Prepare();
        Startup.Run();
        Log.Filter = LogLevel.Log;
    }

    /// <summary>
    /// Until the game has come as far as it does by itself. Frames without work pass faster than real time, while other threads still load:
    /// on a busy machine that takes them many seconds of game time.
    /// </summary>
    public void UntilReady() => Within(180, () => GameState.GSSwitchMgr.CurrentState is GameState.GSGamePlay { IsReady: true });

    /// <summary>Starts for a <see cref="ScriptedPlayer"/>. The same seed makes the same fights.</summary>
    public void StartSeeded()
    {
        Start();
        UntilReady();
        Seconds(3);
        Dice.Seed(seed);
    }

    /// <summary>Until the main screen knows the player's stage and the opening clouds are gone.</summary>
    public void UntilHud()
    {
        UntilReady();
        Within(10, () => Logic.LAdventure.I.IsAdventureAckBack && !IsShown("CloudEffect(Clone)"));
    }

    /// <summary>Steps frames until the condition holds. Fails after that many seconds of game time.</summary>
    public void Within(float seconds, Func<bool> condition)
    {
        for (float end = Clock.RealTime + seconds; !condition(); Step())
        {
            if (Clock.RealTime > end)
                Assert.Fail($"Not so after {seconds} s.\n{string.Join('\n', Stage.Logged.Where(line => line.IsError))}");
        }
    }

    /// <summary>Leads a client on the main screen into another life, as if nothing had happened.</summary>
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
        Traffic.Forget();
    }

    /// <summary>The connection breaks during a pause, and comes back by itself.</summary>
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

    /// <summary>The player has seen all tutorials, and none covers what the test clicks.</summary>
    public void SkipGuides()
    {
        foreach (var guide in Enum.GetValues<Guide.TriggerGuideEnum>())
            Guide.GuideConfig.SaveGuideRecord($"{guide}_0");
    }

    /// <summary>The player chooses a name, so that the chat doesn't ask for one when it opens.</summary>
    public void TakeName(string name = "Marigold")
    {
        Logic.LPlayer.I.ChangeNameReq(name);
        Within(10, () => Logic.LPlayer.I.FreeChangeNameTimes == 0);
    }

    /// <summary>The player's hero of that row. One who has risen beyond it is brought back there.</summary>
    public cspb.HeroData HeroAt(int row)
    {
        var tables = Player.Tables;
        int family = tables.Get<CR8Hero>(row).MutexId;
        var hero = Player.Heroes.All.First(hero => tables.RowOf(hero).MutexId == family);
        (hero.cfgId, hero.awake) = (row, 0);
        Feature<HeroFeature>().Settle(Player, hero);
        Player.Send(new cspb.HeroInfoNtf { heroes = [hero] });
        return hero;
    }

    /// <summary>Ends client and server, and starts both again on the same data folder: the same player comes back.</summary>
    /// <param name="secondsAway">How far the date moves on meanwhile.</param>
    /// <param name="isWelcomed">A player who was away for long is told what has happened; by default nothing lies over the main screen.
    /// </param>
    public void Restart(double secondsAway = 0, bool isWelcomed = false)
    {
        Quit(secondsAway);
        if (!isWelcomed && host?.World.Accounts.All is [_, ..])
            GamePlayerPrefs.RemoveData(Logic.Farewell.KeyOf(Player.Id));
        Start();
        UntilReady();
    }

    /// <summary>
    /// The first half of <see cref="Restart"/>: afterwards a new server runs, and the client waits for <see cref="Start"/>.
    /// </summary>
    public void Quit(double secondsAway = 0)
    {
        var back = Clock.UtcNow.AddSeconds(secondsAway);
        StopServer();
        Stage.Reopen();
        Host.SetDate(back);
        StartServer();
    }

    /// <summary>On the ports of its last run, with what that has saved.</summary>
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
        // The client goes first, so that it doesn't hear of the server's end.
        Skeln.NetMgr.DestroyConnectorAll();
        StopServer();
    }

    protected override void Step()
    {
        base.Step();
        if (passFrame == null) LetBytesArrive();
        else FollowHost(passFrame);
    }

    /// <summary>Bytes between two processes can't be counted, so they take some frames, as on a real way.</summary>
    void FollowHost(Func<Elsewhere> passFrame)
    {
        Host.SetDate(passFrame().Date);
        requestsHeldBack = Math.Min(requestsHeldBack, Web.UnderWay);
        for (int naps = 0; naps == 0 || Web.UnderWay > requestsHeldBack && naps < Patience; naps++)
            Thread.Sleep(2);
        requestsHeldBack = Web.UnderWay;
    }

    void LetBytesArrive()
    {
        int patience = HasGuest ? 10 : Patience;
        for (int naps = 0; naps < (IsWebAnswerDue() ? WebPatience : patience); naps++)
        {
            // Quiet before the server's step means that it has every request; quiet after it, that it sent nothing new.
            bool wasQuiet = IsQuiet();
            host?.Step();
            if (wasQuiet && IsQuiet()) return;

            Thread.Sleep(1);
        }

        requestsHeldBack = Web.UnderWay;
        Traffic.Forget();
    }

    bool IsWebAnswerDue() => Web.UnderWay > requestsHeldBack && host?.World.Script.IsHoldingBack == false;

    bool IsQuiet()
    {
        requestsHeldBack = Math.Min(requestsHeldBack, Web.UnderWay);
        if (Traffic.UnderWay < 0) Traffic.Forget();

        // The end of a connection is no traffic, but the socket knows of it before the receive thread does.
        bool isEnding = Common.GameServer.IsConnected && !Common.GameServer.CheckConnect();
        return Web.UnderWay <= requestsHeldBack && Traffic.UnderWay <= 0 && !isEnding;
    }
}
