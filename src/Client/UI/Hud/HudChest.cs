namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/Right_Buttom")] public HudChest Chest;

    /// <summary>The position in the world to which treasures fly.</summary>
    public Vector3 TreasurePos => Chest.Position;

    /// <summary>Animates the chest's button when a treasure has flown into it.</summary>
    public void PlayBtnBananaScale(ButtonScale.ButtonState state) => Chest.PlayBtnBananaScale(state);

    /// <summary>Shows sparks around the chest's button for a second.</summary>
    public void PlayDiamondEffect() => Chest.PlayDiamondEffect();
}

/// <summary>
/// The button for chests: those in the shop for which the player has keys or, if there are none, those that open after a time. During an
/// attack on the player, it is replaced by the alarm.
/// </summary>
public sealed class HudChest(SceneObject root) : HudPart(root)
{
    /// <summary>Minimum time between two clicks, in milliseconds.</summary>
    const int ClickPause = 1500;

    const int FirstIcon = 17000020, LastIcon = 17000022;

    [PopupField("AlarmBtn")] BtnIconWidget alarm;
    [PopupField("ChestBtn")] BtnIconWidget chest;
    [PopupField("ChestBtn")] ButtonScale chestMotion;
    [PopupField("ChestBtn/bg")] SceneObject dot;
    [PopupField("ChestBtn/Hit")] SceneObject sparks;

    Tween? flashing;

    public Vector3 Position => chest.rootObj.Transform.Position;

    /// <summary>The chest of the shop that the player has keys for.</summary>
    static (int Row, long Id, int Keys, int Place)? ShopChest =>
        TreasureMgr.I.CheckUIMainTreasure(out int row, out long id, out int keys, out int place) ? (row, id, keys, place) : null;

    [PopupEvent(TEventType.RefreshMainUIRightSidebar)]
    [PopupEvent(TEventType.GameLevelChange)]
    [PopupEvent(TEventType.EraLevelUpAck)]
    [PopupEvent(TEventType.ShopRed)]
    [PopupEvent(TEventType.OnNestGuardDailyTreauseTimesNtf)]
    [PopupEvent(TEventType.PlayerAttackAlert)]
    public override void Refresh()
    {
        bool isAttacked = LPlayer.I.GetAttackAlertState(out int attacks);
        alarm.SetRootVisible(isAttacked);
        alarm.SetData($"{attacks}");
        RedCurtains.I.SetDanger(Danger.Attack, LPlayer.I.GetAttackAlertState(out _, filterClose: true));

        int timedChests = PlayerAssetsMgr.I.TimedChests;
        var shopChest = ShopChest;
        if (shopChest is { } waiting)
            chest.SetData($"{waiting.Keys}", Math.Min(FirstIcon + waiting.Place, LastIcon), "MainView");
        else
            chest.SetData($"{timedChests}", ConfigID.ItemDefaultTreasureHeroID, "NewItem");

        chest.SetRootVisible(!isAttacked && (shopChest != null || timedChests > 0));
        dot.Active = shopChest != null || PlayerAssetsMgr.I.HasReadyChest;
    }

    public override void OnTabSelected() => Refresh();

    /// <summary>Shows the red dot once the next chest is ready.</summary>
    public override void OnSecond()
    {
        if (!dot.Active && PlayerAssetsMgr.I.HasReadyChest) Refresh();
    }

    public void PlayBtnBananaScale(ButtonScale.ButtonState state) => chestMotion.PlayAction(state);

    public void PlayDiamondEffect()
    {
        flashing?.Kill();
        sparks.Active = true;
        flashing = Tween.Pause(1).OnEnd(() => sparks.Alive?.Active = false);
    }

    protected override void OnLoad()
    {
        alarm.SetBtnClickCallBack(OnClickAlarm);
        chest.SetBtnClickCallBack(OnClickChest);
        chest.SetClickOffsetTime(ClickPause, fastVisible: false);
    }

    static void OnClickAlarm()
    {
        if (LPlayer.I.GetAttackAlertState(out _))
            PopupManager.I.ShowPanel<UIAttackAlert>();
        else
            PopupManager.I.ShowPanel<UIPlayerCityBuff>();
    }

    static void OnClickChest()
    {
        if (ShopChest is not { } waiting)
        {
            WndMgr.Show<UIHeroChest>();
            return;
        }

        var treasures = TreasureMgr.I;
        treasures.typeIndex = waiting.Place;
        treasures.useOpenCallBack = null;
        treasures.useHideCallBack = null;
        treasures.ShopUsed(waiting.Row, waiting.Id, waiting.Keys);
    }

    [PopupEvent(TEventType.RefreshAssetAck)]
    [PopupEvent(TEventType.TreasureBoxInfoNtf)]
    void OnAssetsRefreshed()
    {
        TreasureMgr.I.SyncRedInfo();
        Refresh();
    }
}
