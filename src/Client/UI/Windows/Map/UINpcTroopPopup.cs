namespace UI;

/// <summary>
/// A group of monsters, with its leader, power and loot. If its level is too high for the player, the button searches for a weaker group
/// instead of attacking.
/// </summary>
[OverTab(WORLD, ClosesOn = CloseTriggers.TabClicked)]
public sealed class UINpcTroopPopup : UIPopMovingBase
{
    const string Root = "centre_other/animation/";
    const string Detail = Root + "ContentDetail/";

    /// <summary>Config row with the level above which a line-up can stay at the place of the fight.</summary>
    const int CampLevelRow = 204;

    /// <summary>Item whose amount would depend on the monsters' level. It no longer exists.</summary>
    const int ScalingSpoil = 21113001;

    [PopupField(Root + "Icon")] Image portrait;
    [PopupField(Root + "Titlebar/titleText")] Text title;
    [PopupField(Root + "Titlebar/titleText/Icon")] Image kind;
    [PopupField(Root + "Titlebar/power/Text")] Text power;
    [PopupField(Root + "Titlebar/btnShare")] SceneObject shareButton;
    [PopupField(Root + "Titlebar/BtnCollection")] SceneObject save;
    [PopupField(Detail + "LeftIcon/sp_time_di")] SceneObject timeBlock;
    [PopupField(Detail + "LeftIcon/sp_time_di/lab_time")] Text timeLeft;
    [PopupField(Detail + "LeftIcon/BtnInfo")] SceneObject aboutButton;
    [PopupField(Detail + "Info")] SceneObject about;
    [PopupField(Detail + "Info/Content/Text")] Text aboutText;
    [PopupField(Detail + "RssDetail/Grid")] UIGrid spoils;
    [PopupField(Detail + "Tip")] SceneObject condition;
    [PopupField(Detail + "Tip/Label")] Text conditionText;
    [PopupField(Detail + "Image/BtnGather")] SceneObject button;
    [PopupField(Detail + "Image/MaxText")] Text maxLevelText;
    [PopupField(Detail + "Image/Toggle")] Toggle campToggle;

    AllianceShare? share;

    public override string assetPath => "Map/ui4101NpcMain";

    NpcTroopInfo? Troop => Entity?.NpcTroop;

    static CR8NpcTroopClass? BandOf(NpcTroopInfo? troop) => CH<CR8NpcTroopClass>.I(troop?.npcTroopID ?? 0);

    protected override void OnLoad()
    {
        save.OnClick(() => { }, unless: () => "DIZI_30");
        share = new(() => EntityId, () => MapEntityPart.Share(Entity), CloseSelf);
        share.Bind(shareButton);
        aboutButton.OnClick(() => about.Active = true);
        foreach (string cross in (string[])["BtnCondenseLeft", "BtnCondenseRight"])
            about.Child($"Content/{cross}").OnClick(() => about.Active = false);
    }

    protected override void OnShown()
    {
        if (Troop is not { } troop || BandOf(troop) is not { } band)
        {
            CloseSelf();
            return;
        }

        title.Value = LocalizationMgr.Format("Npc_level_parameter", band.Name, troop.Level);
        aboutText.Value = band.Description;
        power.Value = UIStringUtils.ExchangeCostValue(troop.combatPower);
        if (troop.heros is [var leader, ..] && CH<CR8Hero>.I(leader.cfgID) is { } hero)
            portrait.Picture = ResourceMgr.LoadSprite($"Art/{hero.BattleIcon}");
        UIHeroNewUtils.SetSoldierKind(kind, band.NPCType);

        ShowSpoils(troop);
        ShowLevelCondition(troop);

        // A victory over other monsters may unlock this level.
        MessageMgr.RegisterMsg<KillOrderNtf>(this, _ => ShowLevelCondition(troop));
        timeBlock.Active = band.LifetimeSwitch == 1;
        Every(1, ShowTime);
        ShowTime();
    }

    [PopupEvent(TEventType.ChatGetAllUnionCustomRooms)]
    void OnRoomsReceived() => share?.OnRoomsReceived();

    static int ScalingSpoilCount(int level) =>
        MetaConfig.NpcTroopReward is [var first, var more, var max] ? Math.Min(first + more * (level - 1), max) : 0;

    void ShowSpoils(NpcTroopInfo troop)
    {
        spoils.Clear();
        if (troop.PowerRow == null) D.Error("CNpcTroopPower configid is null");
        foreach (var drop in troop.PowerRow?.DropDisplay ?? [])
        {
            var spoil = new CommonItem.ItemData(drop);
            if (drop.Id == ScalingSpoil) spoil.Val = ScalingSpoilCount(troop.Level);
            spoils.AddItem<CommonItem>().InitData(spoil);
        }
    }

    void ShowLevelCondition(NpcTroopInfo troop)
    {
        int allowed = troop.MaxAttackableLevel;
        bool isAllowed = troop.Level <= allowed;
        condition.Active = !isAllowed;
        conditionText.Value = LocalizationMgr.Format("MAP_please_defeat_low_level_monster", allowed);
        maxLevelText.SceneObject.Active = !isAllowed;
        maxLevelText.Value = LocalizationMgr.Get("NPC_npc_barbarian_locked") + allowed;

        UIHelper.SetButtonText(button, LocalizationMgr.Get(isAllowed ? "MENU_attack_cap" : "MENU_search_cap"));
        Theme.Recolor(button.Get<Image>(), isAllowed ? "red" : "gold");
        button.OnClick(isAllowed ? Attack : SearchWeaker);
        ShowCampToggle(isAllowed && troop.Level > (CH<CR8Config>.I(CampLevelRow)?.Val ?? 0));
    }

    /// <summary>Lets the player choose whether the line-up camps there after the fight.</summary>
    void ShowCampToggle(bool mayCamp)
    {
        campToggle.SceneObject.Active = mayCamp;
        campToggle.SceneObject.Get<Text>("Label").Value = LocalizationMgr.Get("MAP_keep_position_checkbox");
        campToggle.Show(LMapEntityPlayerTroop.IsCampAfterHunt, isOn => LMapEntityPlayerTroop.IsCampAfterHunt = isOn);
    }

    void ShowTime()
    {
        if (Troop is { } troop)
            timeLeft.Value = UIHelper.GetFormatTime(Math.Max(0, troop.deadline - GameTime.Time));
    }

    /// <summary>Opens the search with the same kind of monster and the highest level that the player may attack.</summary>
    void SearchWeaker()
    {
        if (Troop is not { } troop) return;

        LSearch.I.PresetMonsterSearch(troop.npcTroopID, troop.MaxAttackableLevel);
        CloseSelf();
        PopupManager.I.ShowPanel<UISearchPopup>(new UISearchData { SearchType = SearchTargetType.ST_Monster });
    }

    void Attack()
    {
        bool camps = campToggle.SceneObject.Active && LMapEntityPlayerTroop.IsCampAfterHunt;
        long target = EntityId;
        CloseSelf();
        MarchOrders.Give(new MarchArgs { targetId = target, act = MarchActAttack, isCampAfterHunt = camps });
    }
}
