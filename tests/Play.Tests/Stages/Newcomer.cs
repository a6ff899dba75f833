using Dizi.UI;
using FormationGameData = Dizi.Game.Data.FormationGameData;
using HeroGameData = Dizi.Game.Data.HeroGameData;

namespace Testing;

/// <summary>A new player who follows the guides and otherwise presses the most obvious button.</summary>
/// <param name="heeds">Whether the player follows the guides. If not, they act as if there were none.</param>
sealed class Newcomer(PlayDriver game, bool heeds = true)
{
    /// <summary>The buttons that lead forward, starting with those of the topmost kind of window.</summary>
    static readonly string[] Buttons =
    [
        "Skip_button", "Exitbtn1", "Root/Button/Btn", "CommonBtn", "ConfirmButton", "Black", "Button_Blue", "Soldier_icon/Card1/Button",
        "Button_ok", "Button_return", "Button_next", "BG/GetBtn", "ButtonGroup/BtnBlueM1", "ButtonGroup/BtnGoldM1", "BG/button_battle",
    ];

    const string Ferrywoman = "GuideHeroNode/SkeletalTouchArea";

    static Vector2 Middle => new(Screen.Width / 2f, Screen.Height / 2f);

    /// <summary>Everything that was pressed, in order.</summary>
    public List<string> Trail { get; } = [];

    /// <summary>Called before each action with its name, and repeatedly during fights with "fight".</summary>
    public Action<string>? BeforeAction { get; init; }

    bool IsPreparing => game.IsShown(LevelScreen.Start) && !LevelScreen.Battle.IsInBattle;

    public void PlayUntil(Func<bool> done, float seconds)
    {
        for (float end = Clock.RealTime + seconds; !done(); game.Seconds(.8f))
        {
            Assert.True(
                Clock.RealTime < end, $"Stuck at stage {game.Player.Progress.Stage} after: {string.Join(", ", Trail.TakeLast(12))}");
            Act();
        }
    }

    void Act()
    {
        if (PopupManager.I.IsOnTop<UIDialog>())
            Tap("dialogue", Middle);
        else if (heeds && UIGuid.HaveWakeGuid())
            FollowGuide();
        else if (game.IsShown("LuckyTime_Choose/Close_Text"))
            Tap("beside", Vector2.One);
        else if (Array.Find(Buttons, name => game.IsShown(name)) is { } button)
            Tap(button, game.PositionOf(button));
        else if (PopupManager.I.IsOnTop<UIHeroMainPop>())
            game.Back(); // A guide has led the player to the heroes.
        else if (PopupManager.I.AnyPopup)
            Tap("popup", Middle with { Y = Middle.Y / 2 });
        else if (IsPreparing)
            Prepare();
        else if (!WndMgr.IsUIShow<UILevel>() && !LevelScreen.Battle.IsInBattle && game.IsShown("Menu/Train"))
            Tap("battle tab", game.PositionOf("Menu/Train"));
        else if (game.IsShown(Ferrywoman) && game.Player.Progress.Stage == 1)
            Tap("tasks", game.PositionOf(Ferrywoman));
        else if (LevelScreen.Battle.IsFighting && Clock.Scale == 0)
            Tap("held fight", Middle);
        else if (LevelScreen.Battle.IsFighting)
            BeforeAction?.Invoke("fight");
    }

    void FollowGuide()
    {
        if (LevelScreen.GuideTarget.Alive is { } target) Tap($"guide {target.Name}", game.PositionOf(target));
    }

    void Prepare()
    {
        if (FormationGameData.I.GetMergeFormationSolider(out int a, out int b))
        {
            Note("merge");
            game.Drag(Field.PositionOf(a), Field.PositionOf(b));
        }
        else if (game.IsShown(LevelScreen.Draw) && game.Player.Assets.Gold >= HeroGameData.I.GetCurrDrawCost(1))
        {
            Tap("draw", game.PositionOf(LevelScreen.Draw));
        }
        else
        {
            Tap("start", game.PositionOf(LevelScreen.Start));
        }
    }

    void Tap(string what, Vector2 place)
    {
        Note(what);
        game.Tap(place);
    }

    void Note(string what)
    {
        BeforeAction?.Invoke(what);
        Trail.Add(what);
    }
}
