namespace UI;

public class RallyMonsterData : MapEntityPopupData
{
    /// <summary>When the monster disappears, in milliseconds of server time.</summary>
    public long endTime;

    public CR8NpcTroopClass config = null!;
}

/// <summary>A monster that can only be defeated by a rally, with its power, its remaining time, and a button to start a rally.</summary>
public abstract class RallyMonsterPopup : HistoricPopup
{
    [PopupField("Root/TitleBar/Power/Text")] protected Text powerText;
    [PopupField("Root/Reward/Left/Text")] protected Text leftReawrdText;
    [PopupField("Root/BG")] MapEntityPart thing;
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
            long id = thing.Id;
            long power = npcPower;
            Hide();
            RallyOrders.Start(id, power);
        }, unless: () => MenuOepnUtils.RallyLockReason);
    }

    protected override void OnShown()
    {
        var row = thing.Entity?.NpcTroop?.PowerRow;
        npcPower = row?.BeginNum ?? 0;
        powerText.Value = row == null ? "" : UIStringUtils.ExchangeCostValue(npcPower);

        var chests = MetaConfig.RallyBoxDisplay;
        int place = Math.Clamp(Level - 1, 0, chests.Length - 1);
        leftReawrdText.Value = LocalizationMgr.Format("RallyBoxTips1", chests[place]);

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
