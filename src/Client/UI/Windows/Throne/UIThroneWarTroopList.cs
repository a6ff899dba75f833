namespace UI;

/// <summary>Line-ups that are defending the throne. The player can recall their own or send another.</summary>
[Popup("KingWar/UIThroneTeamList")]
[OverTab(WORLD)]
public sealed class UIThroneWarTroopList() : ListPopup<long>("Root/RankList", "Root/Empty")
{
    [PopupText("Root/Title/TitleText", "KingWar_Activity_Building_Name")] Text title;
    [PopupField("Root/Top/Time")] SceneObject time;
    [PopupField("Root/Top/Time/Text")] Text timeText;
    [PopupField("Root/Add/BG")] SceneObject addButton;
    [PopupText("Root/Add/BG/Text", "KingWar_Send_Lineup")] Text addText;

    ThroneCityInfo? info;

    protected override IReadOnlyList<long> Entries => info?.troops ?? [];

    protected override void OnLoad() => addButton.OnClick(Add, unless: () => info is { } throne ? LThroneWar.ReasonAgainst(throne) : "");

    protected override void OnPreShown()
    {
        info = Data as ThroneCityInfo;
        base.OnPreShown();
    }

    protected override void OnShown()
    {
        ShowTime();
        Every(1, ShowTime);
    }

    protected override void Fill(SceneObject row, long troop, int place) => new UIThroneWarTroopInfo(row).Show(troop);

    [PopupEvent(TEventType.EntityUpdate)]
    void OnEntityUpdate(EntityInfo entity)
    {
        if (info == null) return;

        // The throne's line-ups arrive one by one, before or after the throne's own data.
        if (entity.ID == info.entityID || info.troops.Contains(entity.ID)) Show(entity.ThroneCity ?? info);
    }

    [PopupEvent(TEventType.ThroneWarUpdateInfo)]
    void OnThroneChanged() => Show(ThroneWarGameData.I.ThroneWarCityInfo);

    void Show(ThroneCityInfo? throne)
    {
        info = throne;
        ShowEntries();
        ShowTime();
    }

    void ShowTime()
    {
        time.Active = info is { SurplusActStatusTime: > 0 };
        if (time.Active) timeText.Value = ThroneTimes.NextPhaseText(info!, isShort: true);
    }

    void Add()
    {
        PopupManager.I.ClearAllPanel();
        LThroneWar.I.MarchTo(info!);
    }
}

/// <summary>A line-up at the throne. The player can view and recall their own.</summary>
public sealed class UIThroneWarTroopInfo(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("CloseBtn")] SceneObject recallButton;
    [PopupField("HeroItem")] SceneObject heroItem;
    [PopupField("Name")] Text ownerName;
    [PopupField("Power")] Text power;

    /// <param name="id">Id of the line-up on the map. Its data may not have arrived yet.</param>
    public void Show(long id)
    {
        var troop = LMapEntityManager.I.GetEntityInfo(id);
        var hero = troop?.PlayerTroop?.heros.FirstOrDefault();
        bool isOwn = troop is { IsPlayerSelfOwned: true };

        heroItem.Active = hero != null;
        if (hero != null) UIHeroNewUtils.SetData(heroItem, hero.cfgID, hero.level, hero.star);
        heroItem.OnClick(() =>
        {
            if (isOwn) UIMapTroopInfoPanel.Show(id);
        });

        ownerName.Value = troop == null ? "" : LThroneWar.NameOf(troop.GetOwnerName(), troop.owner.unionNickName);
        power.Value = UIStringUtils.ExchangeValue(troop?.PlayerTroop?.power ?? 0);
        recallButton.Active = isOwn;
        recallButton.OnClick(() => ConfirmRecall(id), unless: Reason.WhilePending<RecallMarchAck>);
    }

    static void ConfirmRecall(long id) => UIMsgBox.Confirm(
        LocalizationMgr.Get("Union_Building_TroopBack_Title"), LocalizationMgr.Get("Union_Building_TroopBack"),
        () => LMapEntityPlayerTroop.RequestRecallMarch(id));
}
