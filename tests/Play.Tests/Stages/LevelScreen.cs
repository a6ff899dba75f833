using Dizi.Game.Sprite.Fight;
using Dizi.UI;
using FormationGameData = Dizi.Game.Data.FormationGameData;

namespace Testing;

/// <summary>The level screen of a player, with the board and the camp that a test chooses.</summary>
sealed class LevelScreen(PlayDriver game)
{
    public const int Archer = 102001, Shield = 101001, Rider = 107001;
    public const string Start = "Battle/Confirm", Draw = "Battle/DrawCard", Recycle = "Buttons/Content/Button4";

    public static readonly long[] Strong = [Shield + 8, Archer + 8, Shield + 7, Archer + 7];
    public static readonly long[] Unbeatable = [.. Enumerable.Repeat(Shield + 14L, 4), .. Enumerable.Repeat(Archer + 14L, 4)];

    public static SceneBattleManager Battle => SceneBattleManager.I;
    public static SceneObject? GuideTarget => UIGuid.HaveWakeGuid() ? WndMgr.Get<UIGuid>()!.Target : null;

    /// <summary>The visible unit on each cell of the board, or 0.</summary>
    public static IEnumerable<long> ShownCells =>
        FormationGameData.I.GetFormation().Select(cell => cell.formationSceneObject.Alive?.Active == true ? cell.id : 0);

    /// <summary>The landscape on which the stages are fought.</summary>
    public static int ShownLand => Scenes.Roots("Battle_Scene_02").Select(root => root.Find<Dizi.LevelDecSpriteGroup>())
        .Single(group => group != null)!.ShownLand;

    public long[] Cells => game.Player.Camp.Cells;
    public Dictionary<int, int> Cards => game.Player.Camp.Cards;

    /// <summary>Runs a test with a player who has already seen the board's first guides and starts fights manually.</summary>
    public static void Run(int stage, Action<LevelScreen, PlayDriver> test, bool window = false, [CallerMemberName] string name = "") =>
        Play.AtStage(stage, game =>
    {
        GuideConfig.SaveGuideRecord(GuideConfig.LOCAL_SAVE_KEY_FORMATION_SOLDIER_SYNTHESIS);
        GuideConfig.SaveGuideRecord(GuideConfig.LOCAL_SAVE_KEY_LEVEL_BATTLE_HERO_SKILL);
        GuideConfig.SkipGuide(TriggerGuideEnum.EnterLevel, "6");
        GamePlayerPrefs.SetByRole(UILevel.AutoHangUpPrefKey, false);
        test(new LevelScreen(game), game);
    }, window, name: name);

    /// <summary>Unlocks features regardless of the stage.</summary>
    public static void Unlock(params string[] keys)
    {
        foreach (string key in keys) Cfg.G.CUnlockConfig.GetUnlockConfigByKey(key)!.Level = 0;
    }

    public static bool IsOpen<T>() where T : DeepUI.BasePopup => DeepUI.PopupManager.I.IsOnTop<T>();

    public static string Card(int index) => $"ScrollView/Content/{index}";

    /// <summary>Fills the first unlocked cells and the camp on the server.</summary>
    public LevelScreen With(long[] board, params int[] camp)
    {
        var kept = game.Player.Board();
        Array.Clear(Cells);
        Cards.Clear();
        foreach (long unit in board) Cells[kept.FirstEmptyCell] = unit;
        foreach (int card in camp) kept.Add(card);
        Common.MessageMgr.Send(new CampInfoReq());
        Common.MessageMgr.Send(new FormationInfoReq());
        game.Frames(3);
        return this;
    }

    public long GiveHero(int cfgId = 1005007)
    {
        game.Grant([new Amount("hero_reward", cfgId, 1)]);
        game.Frames(3);
        return game.Player.Heroes.All.Last(hero => hero.cfgId == cfgId).heroId;
    }

    public LevelScreen WithGold(long gold)
    {
        game.Feature<AssetFeature>().Set(game.Player, Amount.Gold(gold));
        game.Frames(3);
        return this;
    }

    public LevelScreen Open()
    {
        game.Click("MenuRoot/Menu/Train");
        game.Until(() => game.IsShown(Start));
        game.Seconds(.5f);
        return this;
    }

    /// <summary>Opens the screen as if the player had lost the stage.</summary>
    public void OpenAfterLoss()
    {
        Dizi.LossAdvice.I.RecordResult(BattleType.LEVEL, isWin: false);
        Open();
    }

    /// <summary>Opens the screen and closes the guide that suggests a draw on some stages.</summary>
    public LevelScreen OpenAndSkipAdvice()
    {
        Open();
        if (UIGuid.HaveWakeGuid()) game.Back();
        return this;
    }

    public void OpenBag()
    {
        game.Click("Battle/Barracks");
        game.Seconds(.5f);
    }

    /// <summary>Clicks beside a drawn card until it is gone. The first click turns it, and the second one sends it to the board.</summary>
    public void DismissDrawnCard()
    {
        game.Within(3, () => WndMgr.IsUIShow<UILotteryPopNew>());
        game.Within(10, () =>
        {
            game.Tap(Vector2.One);
            return !WndMgr.IsUIShow<UILotteryPopNew>();
        });
    }

    public void Fight()
    {
        game.Click(Start);
        game.Within(3, () => Battle.IsFighting);
    }

    /// <summary>Loses a fight, for which the board must be weak enough, and returns to the main screen.</summary>
    public void Lose()
    {
        Fight();
        WaitForLoss();
        CloseLossWindow();
        game.Seconds(2);
    }

    /// <summary>Waits until the result shows the defeat and can be closed.</summary>
    public void WaitForLoss() => game.Within(90, () => game.IsShown("Root/Lose") && game.IsShown("Root/Button_ok"));

    public void CloseLossWindow() => game.Click("Root/Button_ok");

    /// <summary>Clicks a tab of the main menu, and waits, since the menu ignores clicks that follow too quickly.</summary>
    public void Tab(string name)
    {
        game.Click($"MenuRoot/Menu/{name}");
        game.Seconds(.5f);
    }

    /// <summary>Returns the screen position of the first unlocked cell with that unit; 0 stands for an empty cell.</summary>
    public static Vector2 PositionOf(long unit, int skip = 0) => Field.PositionOf(CellOf(unit, skip));

    public static int CellOf(long unit, int skip = 0) =>
        FormationGameData.I.GetFormation().Where(cell => cell.isUnLock && cell.id == unit).ElementAt(skip).posId;

    public void Drag(Vector2 from, Vector2 to)
    {
        game.Drag(from, to);
        game.Seconds(.3f);
    }

    /// <summary>Waits until the guide points at that target.</summary>
    public void WaitForHandAt(string target) => game.Within(3, () => GuideTarget.Alive?.Name == target);

    public void FollowGuide(string target)
    {
        game.Within(5, () => GuideTarget.Alive?.Path.EndsWith(target) == true);
        game.Seconds(.3f);
        game.Tap(game.PositionOf(GuideTarget!));
        game.Frames(2);
    }
}
