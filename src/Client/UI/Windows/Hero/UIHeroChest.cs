namespace UI;

/// <summary>
/// Two kinds of chests, one with resources for heroes and one with soldiers. After opening one, players have to wait or pay for the next of
/// its kind.
/// </summary>
public sealed class UIHeroChest : UIBase
{
    [PopupField("Root/Content/HeroChest")] UIHeroChestItem heroChest;
    [PopupField("Root/Content/SoldierChest")] UIHeroChestItem soldierChest;

    public override string assetPath => "MainCity/UIHeroChest";

    public override bool LFullScreen => true;

    protected override void OnLoad()
    {
        sceneObject.Child("Root/BG/ReturnBtn").OnClick(() => WndMgr.Hide<UIHeroChest>());
        ReportFirstVisit();
    }

    static void ReportFirstVisit()
    {
        const string wasReported = "HeroChestFte";
        if (GamePlayerPrefs.GetBoolByRole(wasReported)) return;

        BILog.UserFte("UIMain.HeroChest_FTE_Click", "");
        GamePlayerPrefs.SetByRole(wasReported, true);
    }

    protected override void RegisterEvent()
    {
        MessageMgr.RegisterMsg<TreasureBoxInfoAck>(this, answer => Show(answer.hero, answer.soldier));
        EventMgr.RegisterEvent(TEventType.TreasureBoxInfoNtf, Refresh, this);
    }

    protected override void OnShown()
    {
        PopupManager.I.CloseSheets();
        Refresh();
        Every(1, ShowTime);
        MessageMgr.Send(new TreasureBoxInfoReq());
    }

    public override void Refresh()
    {
        var boxes = PlayerAssetsMgr.I.GetTreasureBoxInfo();
        Show(boxes?.hero, boxes?.soldier);
    }

    void Show(TreasureBoxInfo? hero, TreasureBoxInfo? soldier)
    {
        heroChest.Show(hero ?? new(), ConfigID.ItemDefaultTreasureHeroID);
        soldierChest.Show(soldier ?? new(), ConfigID.ItemDefaultTreasureSoliderID);
    }

    void ShowTime()
    {
        heroChest.ShowTime();
        soldierChest.ShowTime();
    }

    /// <summary>Shows the chest's contents, even if the player has closed the window in the meantime.</summary>
    internal static void OnOpened(TreasureBoxOpenAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        const int heroBox = 3, soldierBox = 1;
        List<TypIDVal> shown = [.. answer.awards.SelectMany(CardsOf)];
        UIHelper.ShowReward(shown, UIHeroChestItem.IsForHeroes(answer.ID) ? heroBox : soldierBox, () => UIHelper.ShowFlyEffect(shown));
    }

    /// <summary>Splits an award into cards, since each soldier has a separate one.</summary>
    static IEnumerable<TypIDVal> CardsOf(TypIDVal award) => award.typ == ConfigID.soldierTyp
        ? Enumerable.Repeat(new TypIDVal { typ = award.typ, ID = award.ID, val = 1 }, (int)award.val)
        : [award];
}
