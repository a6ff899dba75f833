namespace UI;

/// <summary>A band of monsters: who leads it, how strong it is, what it carries. Who hasn't beaten the level before may only look for a weaker one.</summary>
[OverTab(WORLD, Until = Until.TabClicked)]
public sealed class UINpcTroopPopup : UIPopMovingBase
{
    const string Root = "centre_other/animation/";

    [PopupField(Root + "Icon")] Image portrait;
    [PopupField(Root + "Titlebar/titleText")] Text title;
    [PopupField(Root + "Titlebar/titleText/Icon")] Image kind;
    [PopupField(Root + "Titlebar/power/Text")] Text power;
    [PopupField(Root + "Titlebar/btnShare")] SceneObject share;
    [PopupField(Root + "Titlebar/BtnCollection")] SceneObject save;
    [PopupField(Root + "ContentDetail/LeftIcon/sp_time_di/lab_time")] Text timeLeft;
    [PopupField(Root + "ContentDetail/LeftIcon/BtnInfo")] SceneObject aboutButton;
    [PopupField(Root + "ContentDetail/Info")] SceneObject about;
    [PopupField(Root + "ContentDetail/Info/Content/Text")] Text aboutText;
    [PopupField(Root + "ContentDetail/Info/Content/BtnCondenseLeft")] SceneObject aboutClose;
    [PopupField(Root + "ContentDetail/RssDetail/Grid")] UIGrid spoils;
    [PopupField(Root + "ContentDetail/Tip")] SceneObject condition;
    [PopupField(Root + "ContentDetail/Tip/Label")] Text conditionText;
    [PopupField(Root + "ContentDetail/Image/BtnGather")] SceneObject button;

    public override string assetPath => "Map/ui4101NpcMain";

    protected override void OnLoad()
    {
        // Nothing can be shared or saved yet.
        share.Active = save.Active = false;
        aboutButton.OnClick(() => about.Active = true);
        aboutClose.OnClick(() => about.Active = false);
    }

    protected override void OnShown()
    {
        if (Entity?.NpcTroop is not { } troop || CH<CR8NpcTroopClass>.I(troop.npcTroopID) is not { } band)
        {
            CloseSelf();
            return;
        }

        title.Value = LocalizationMgr.Format("Npc_level_parameter", LocalizationMgr.Get(band.LcName?.Txt ?? ""), troop.Level);
        aboutText.Value = LocalizationMgr.Get(band.LcDesc?.Txt ?? "");
        power.Value = UIStringUtils.ExchangeCostValue(troop.combatPower);
        if (troop.heros is [var leader, ..] && CH<CR8Hero>.I(leader.cfgID) is { } hero) portrait.Picture = ResourceMgr.LoadSprite($"Art/{hero.BattleIcon}");
        kind.Picture = ResourceMgr.LoadSprite($"Art/icon/kind_{KindName(band.NPCType)}");

        spoils.Clear();
        foreach (var drop in TableSet.Current.MonsterRow(troop.npcTroopID, troop.Level)?.DropDisplay ?? [])
            spoils.AddItem<CommonItem>().InitData(new CommonItem.ItemData(drop));

        ShowWhetherItCanBeBeaten(troop);
        Every(1, ShowTime);
        ShowTime();
    }

    protected override void RegisterEvent() => RegisterEvent(TEventType.EntityDelete, (List<long> ids) =>
    {
        if (ids.Contains(EntityId)) CloseSelf();
    });

    internal static string KindName(int kind) => kind switch { 1 => "archer", 2 => "fire", 3 => "surgeon", _ => "shield" };

    void ShowWhetherItCanBeBeaten(NpcTroopInfo troop)
    {
        int allowed = Math.Max(0, LPlayer.I.GetKillOrderData(troop.npcTroopID)) + 1;
        bool isAllowed = troop.Level <= allowed;
        condition.Active = !isAllowed;
        conditionText.Value = LocalizationMgr.Format("MAP_please_defeat_low_level_monster", allowed);
        UIHelper.SetButtonText(button, LocalizationMgr.Get(isAllowed ? "MENU_attack_cap" : "MENU_search_cap"));
        Theme.Recolor(button.Get<Image>(), isAllowed ? "red" : "gold");
        button.OnClick(isAllowed ? Attack : SearchWeaker);
    }

    void ShowTime()
    {
        if (Entity?.NpcTroop is { } troop) timeLeft.Value = UIHelper.GetFormatTime(Math.Max(0, troop.deadline - GameTime.Time));
    }

    void SearchWeaker()
    {
        CloseSelf();
        PopupManager.I.ShowPanel<UISearchPopup>();
    }

    void Attack()
    {
        long target = EntityId;
        CloseSelf();
        UIMainPopup.I?.StartDispatchTroop(new MarchArgs { targetId = target, act = MarchAct.MarchActAttack });
    }
}
