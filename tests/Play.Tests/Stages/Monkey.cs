using Dizi.UI;
using Game.Level;
using static Testing.LevelScreen;
using FormationGameData = Dizi.Game.Data.FormationGameData;
using HeroGameData = Dizi.Game.Data.HeroGameData;

namespace Testing;

/// <summary>
/// Clicks, drags, presses Escape and loses the connection at random. Then checks that the game can be continued with the mouse alone.
/// </summary>
sealed class Monkey(PlayDriver game, Random dice)
{
    const int MaxTries = 200, MaxBlockedSeconds = 15;
    const string OtherTab = "MenuRoot/Menu/Skill";

    /// <summary>Parts of button names, starting with the most promising one.</summary>
    static readonly string[] PromisingButtons =
        ["Quit", "Skip", "_battle", "Pause", "Close", "Train", "SkeletalTouchArea", "Return", "Back", "Exit"];

    /// <summary>A locked stage on the road. Clicking it only shows a message.</summary>
    const string LockedStageButton = "Closed";

    /// <summary>Number of touches for each path. All rows of a list share one path.</summary>
    readonly Dictionary<string, int> touches = [];

    /// <summary>The points it has touched and most other actions, in order.</summary>
    public List<string> Trail { get; } = [];

    int FightsStarted => game.Recorder.All<AdventureStageStartAck>().Length;

    static string Windows => string.Join(", ", WndMgr.GetShowUIs().Select(window => window.Name));

    /// <summary>Whether the board of the stages is open. The board for the arena's defence has the same buttons.</summary>
    bool IsAtBoard => WndMgr.IsUIShow<UILevel>() && game.TouchPoint(Start) != null
        && !Battle.IsInBattle && !UIGuid.HaveWakeGuid() && !PopupManager.I.AnyPopup;

    public void Play(int frames)
    {
        for (long left = frames; left > 0;)
        {
            long start = Clock.Frame;
            Act();
            RestartAfterQuitting();

            // Often continues immediately, to interrupt what the last action has started.
            game.Frames(dice.Next(3) == 0 ? 0 : dice.Next(20));
            left -= Math.Max(1, Clock.Frame - start);
            if (dice.Next(4) == 0) AwaitAnyControl();
        }
    }

    /// <summary>Tries buttons until the board is open and nothing moves any more.</summary>
    public void ReturnToBoard() => TryUntil("to the board", () =>
    {
        if (!IsAtBoard) return false;

        game.Seconds(2);
        return IsAtBoard;
    });

    public void StartFight()
    {
        int earlier = FightsStarted;
        TryUntil("into a fight", () =>
        {
            earlier = Math.Min(earlier, FightsStarted); // The count starts again with each restart.
            if (Battle.IsFighting && FightsStarted > earlier) return true;
            if (game.TouchPoint(Start) is not { } start) return false;

            RaiseCastle();
            game.Tap(start);
            game.Seconds(2.5f);

            // A hopeless fight may already be over.
            return FightsStarted > earlier;
        });
        Assert.True(Clock.Scale > 0 || UIGuid.HaveWakeGuid(), "The fight is stuck.");
    }

    /// <summary>Returns assets to spend: gold for ten draws, diamonds, experience, a hero and random items.</summary>
    public List<Amount> RandomGifts() =>
    [
        Amount.Gold(10 * HeroGameData.I.GetCurrDrawCost(1)), Amount.Diamonds(500), Amount.HeroExp(5000),
        Amount.Hero(RandomRow<CR8Hero>().Id),
        .. Enumerable.Range(0, 10).Select(_ => Amount.Item(RandomRow<CItem>().Id, 20)),
    ];

    T RandomRow<T>() where T : Cfg.H.TBaseConfigEx, new() => dice.GetItems(game.Server.Tables.All<T>().ToArray(), 1)[0];

    void Act()
    {
        switch (dice.Next(300))
        {
            case < 1: Cut(); break;
            case < 18: Escape(); break;
            case < 24: game.Wheel(RandomTarget(), dice.Next(-3, 4)); break;
            case < 34: DragWithEscape(); break;
            case < 38: Hold(); break;
            case < 42: game.Type("\bx\n"); break;
            case < 44: Minimize(); break;
            case < 100: game.Drag(RandomTarget(), RandomTarget(), fling: dice.Next(2) == 0); break;
            case < 120: TapTwice(RandomTarget()); break;
            default: game.Tap(RandomTarget()); break;
        }
    }

    /// <summary>
    /// Waits until something can be touched. A screen may block input for a while, but has to become usable by itself. If it doesn't,
    /// pressing Escape next would hide the fault.
    /// </summary>
    void AwaitAnyControl()
    {
        for (int seconds = 0; game.Controls() is [] && !Battle.IsFighting && !game.WantsToQuit; seconds++)
        {
            Assert.True(seconds < MaxBlockedSeconds, $"Nothing responds to touch in {Windows}.");
            game.Seconds(1);
        }
    }

    /// <summary>Drops the connection, either immediately or in place of one of the next messages.</summary>
    void Cut()
    {
        int messages = dice.Next(12);
        Trail.Add($"cut {messages}");
        if (messages == 0)
            game.LastPlayed.Session?.Close();
        else
            game.Script.CutAt(messages);
    }

    void Escape()
    {
        Trail.Add("escape");
        game.Back();
    }

    void Hold()
    {
        game.Press(RandomTarget());
        game.Seconds(1);
        game.Release();
    }

    void Minimize()
    {
        Trail.Add("minimize");
        Host.Pause(true);
        game.Frames(dice.Next(60));
        Host.Pause(false);
    }

    void TapTwice(Vector2 point)
    {
        game.Tap(point);
        game.Tap(point);
    }

    void DragWithEscape()
    {
        game.Press(RandomTarget());
        game.MoveTo(RandomTarget());
        game.Back();
        game.MoveTo(RandomTarget());
        game.Release();
    }

    /// <summary>
    /// Returns a random point, usually on a control or a cell, since blind clicks rarely hit a small button or a soldier.
    /// </summary>
    Vector2 RandomTarget()
    {
        var place = dice.Next(4) switch
        {
            0 => RandomPoint(),
            1 when WndMgr.IsUIShow<UILevel>() => RandomCell(),
            _ => LeastTouchedControl(),
        };
        Trail.Add($"{Clock.Frame} {place.X:0},{place.Y:0} {GameDriver.HitAt(place)}");
        return place;
    }

    Vector2 RandomPoint() => new(dice.NextSingle() * Screen.Width, dice.NextSingle() * Screen.Height);

    /// <summary>Returns a point on a control, usually a rarely touched one. Otherwise the main menu would get most clicks.</summary>
    Vector2 LeastTouchedControl()
    {
        var controls = game.Controls();
        if (dice.Next(3) > 0)
            controls = controls.GroupBy(control => touches.GetValueOrDefault(control.Path)).MinBy(equal => equal.Key)?.ToArray() ?? [];
        return RandomOf(controls);
    }

    Vector2 RandomOf(SceneObject[] controls)
    {
        if (controls is []) return RandomPoint();

        var control = controls[dice.Next(controls.Length)];
        touches[control.Path] = touches.GetValueOrDefault(control.Path) + 1;
        return game.TouchPoint(control)!.Value;
    }

    Vector2 RandomCell() => FormationGameData.I.GetFormation().Where(cell => cell.isUnLock).ToArray() is [_, ..] open
        ? Field.PositionOf(open[dice.Next(open.Length)].posId)
        : RandomPoint();

    void TryUntil(string goal, Func<bool> isThere)
    {
        Trail.Add($"{Clock.Frame} until {goal}");
        for (int tries = 0; !isThere(); tries++)
        {
            Assert.True(
                tries < MaxTries,
                $"No way {goal} from {Windows} with {string.Join(", ", game.Controls().Select(control => control.Path))}.\n"
                + string.Join('\n', Stage.Logged.Where(line => line.IsError).Take(3)));
            Try(tries);
            game.Seconds(.5f);
            RestartAfterQuitting();
        }
    }

    /// <summary>
    /// Presses what the guide points at, or a button that looks like a way forward, and sometimes any other control. Never presses Escape,
    /// since players must be able to see the way.
    /// </summary>
    void Try(int tries)
    {
        var controls = game.Controls();
        if (controls is []) return;

        if (FieldVisit.I.IsOn && game.TouchPoint(OtherTab) is { } way)
        {
            LeaveField(way);
            return;
        }

        var unlocked = Array.FindAll(controls, control => control.Name != LockedStageButton);
        var promising = PromisingButtons.Select(word =>
            Array.FindAll(unlocked, control => control.Name.Contains(word, StringComparison.OrdinalIgnoreCase)));
        if (tries % 3 == 2)
            game.Tap(RandomOf(controls));
        else if (GuideTarget.Alive is { } target && game.IsShown(target))
            game.Tap(game.PositionOf(target));
        else
            game.Tap(RandomOf(promising.FirstOrDefault(found => found is not [], controls)));
    }

    /// <summary>
    /// Leaves the merge field through another tab, which asks for confirmation. The large button would draw soldiers instead.
    /// </summary>
    void LeaveField(Vector2 way)
    {
        game.Tap(way);
        game.Seconds(1);
        if (game.IsShown("ButtonGroup"))
            game.Tap(game.PositionOf(game.Node("ButtonGroup").Children.Last(button => button.Active)));
    }

    /// <summary>Raises the castle if the stage requires it. That requirement is a rule of the game and not a dead end.</summary>
    void RaiseCastle()
    {
        int needed = game.Server.Tables.Stage(game.LastPlayed.Progress.Stage).MainCityLevel;
        if (game.LastPlayed.Techs.CastleLevel >= needed) return;

        game.Feature<TechFeature>().SetLevels(game.LastPlayed, (type, level) => type == Cfg.TechType.Castle ? needed : level);
        game.Frames(3);
    }

    void RestartAfterQuitting()
    {
        if (!game.WantsToQuit) return;

        Trail.Add("restart");
        var kept = Holdings.Kept(game.LastPlayed);
        game.Quit();
        Assert.Equal(kept, Holdings.Kept(game.LastPlayed));
        game.Start();
        game.UntilHud();
    }
}
