namespace UI;

public class RallyMonsterData : MapThingData
{
    /// <summary>When it leaves, in milliseconds of the server's clock.</summary>
    public long endTime;

    public CR8NpcTroopClass config = null!;
}

public sealed class UIRallyBattleNpcData : RallyMonsterData;

public sealed class UIBattleSummonMonsterData : RallyMonsterData;

public sealed class UIRallyBattleNpc : UIWidget;

public sealed class UIBattleSummonMonster : UIWidget;

/// <summary>A monster that only a rally can beat: how strong it is, how long it stays, and the way to call the alliance.</summary>
public abstract class RallyMonsterPopup : HistoricPopup
{
    [PopupField("Root/TitleBar/Power/Text")] protected Text powerText;
    [PopupField("Root/Reward/Left/Text")] protected Text leftReawrdText;
    [PopupField("Root/BG")] MapThing thing;
    [PopupField("Root/AutomaticBtn")] AutoRallyButton autoRally;

    long npcPower;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.ALLMask;
    public override bool PopBackEnabled => true;

    protected RallyMonsterData Monster => (RallyMonsterData)Data!;
    protected int Level => thing.Entity?.NpcTroop?.Level ?? 1;
    protected string MonsterName => Monster.config.Name;

    protected abstract SceneObject RallyButton { get; }
    protected abstract Text LifeTime { get; }

    protected override void OnLoad()
    {
        sceneObject.Child("Black").OnClick(Hide);
        RallyButton.OnClick(() =>
        {
            var (id, power) = (thing.Id, npcPower);
            Hide();
            RallyTargets.Start(id, power);
        }, unless: () => MenuOepnUtils.WhyNoRallies);
    }

    protected override void OnShown()
    {
        var row = thing.Entity?.NpcTroop?.PowerRow;
        npcPower = row?.BeginNum ?? 0;
        powerText.Value = row == null ? "" : UIStringUtils.ExchangeCostValue(npcPower);
        leftReawrdText.Value = LocalizationMgr.Format(
            "RallyBoxTips1", MetaConfig.RallyBoxDisplay[Math.Clamp(Level - 1, 0, MetaConfig.RallyBoxDisplay.Length - 1)]);
        Every(1, RefreshTime);
        RefreshTime();
    }

    void RefreshTime()
    {
        long left = Monster.endTime - GameTime.Time;
        LifeTime.Value = UIHelper.GetFormatTime(Math.Max(0, left));
        if (left < 1) Hide();
    }
}

/// <summary>The alliance's common target.</summary>
[OverTab(WORLD, Until = Until.TabClicked)]
[Popup("Mass/UIMonsterFortMass_New")]
public sealed class UIRallyBattleNpcPop : RallyMonsterPopup
{
    [PopupField("Root/TitleBar/Title")] Text title;
    [PopupField("Root/TitleBar/Time")] Text lifeTime;
    [PopupField("Root/MassBtn")] SceneObject massBtn;

    protected override SceneObject RallyButton => massBtn;
    protected override Text LifeTime => lifeTime;

    protected override void OnLoad()
    {
        base.OnLoad();
        massBtn.Get<Text>("Text").Value = LocalizationMgr.Get("Rally_Function_Start1");
        foreach (var (side, key) in ((string, string)[])[("Left", "Rally_Wooden_Chest_Tips"), ("Right", "Rally_Silver_Chest_Tips")])
        {
            var chest = sceneObject.Child($"Root/Reward/{side}/Icon");
            chest.OnClick(() => UIBubbleTipsMgr.I.ShowLine(LocalizationMgr.Get(key), chest.Transform));
        }
    }

    protected override void OnShown()
    {
        title.Value = $"Lv.{Level} {MonsterName}";
        base.OnShown();
    }
}

/// <summary>Somebody has summoned it, and it brings more the later the era.</summary>
[OverTab(WORLD, Until = Until.TabClicked)]
[Popup("Mass/UIBattleSummonMonsterPop")]
public sealed class UIBattleSummonMonsterPop : RallyMonsterPopup
{
    [PopupField("Root/TitleBar/level/level")] Text title;
    [PopupField("Root/TitleBar/Clock_di/time")] Text lifeTime;
    [PopupField("Root/TitleBar/Clock/Bg")] SceneObject clockBtn;
    [PopupField("Root/Reward/Left/BG/Item_new")] SceneObject leftRewardItemRoot;
    [PopupField("Root/Reward/Right/BG/scroll/mask/Content")] SceneObject rightRewardItemRoot;
    [PopupField("Root/ChallengeBtn")] SceneObject challengeBtn;

    protected override SceneObject RallyButton => challengeBtn;
    protected override Text LifeTime => lifeTime;

    protected override void OnLoad()
    {
        base.OnLoad();
        clockBtn.OnClick(() => UIBubbleTipsMgr.I.ShowLine(LocalizationMgr.Get("Countdown_Delete_Tips"), clockBtn.Transform));
    }

    protected override void OnShown()
    {
        title.Value = MonsterName;
        title.Color = UIHelper.GetColorByQuality(Level, true);
        base.OnShown();

        int era = TaskGameData.I.EraTaskData?.curID ?? 1;
        var things = TableSet.Current.SummonedPrizes(Monster.config.Id, era);
        leftRewardItemRoot.Active = things.Count > 0;
        if (things is [var first, ..]) RallyRewards.Show(leftRewardItemRoot, first);
        RallyRewards.Fill(rightRewardItemRoot, [.. things.Skip(1)]);
    }
}

/// <summary>Rows of things to win. The first child is the prototype.</summary>
static class RallyRewards
{
    public static void Fill(SceneObject content, IReadOnlyList<CValTypId_isi> things)
    {
        while (content.Children.Count < things.Count) content.Children[0].Clone(content);
        foreach (var (place, cell) in content.Children.ToArray().Index())
        {
            cell.Active = place < things.Count;
            if (cell.Active) Show(cell, things[place]);
        }
    }

    /// <summary>Shows as many of a reward's things as there are cells.</summary>
    public static void ShowCells(SceneObject content, int reward)
    {
        var things = CH<CReward>.I(reward)?.View ?? [];
        foreach (var (place, cell) in content.Children.Index())
        {
            cell.Active = place < things.Count;
            if (cell.Active) Show(cell, things[place]);
        }
    }

    public static void Show(SceneObject cell, CValTypId_isi thing) =>
        UIItemNewUtils.SetData(cell, new TypIDVal { typ = thing.Typ, ID = thing.Id, val = thing.Val });
}
