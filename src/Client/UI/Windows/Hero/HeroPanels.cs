namespace UI;

/// <summary>Lower part of the hero's page, with one side for equipment and one for skills. A wide page shows both.</summary>
sealed class HeroPanels(SceneObject root) : WindowPart<UIHeroMainPop>(root)
{
    const int JobCount = 6;

    static readonly string[] equipmentNodes =
        ["SwitchBtn/Icon1", "EquipInfo", "Info/attrInfo", "Info/OneKeyPutOnEquipBtn", "Info/OneKeyTakeOffEquipBtn"];

    static readonly string[] skillNodes = ["SwitchBtn/Icon2", "SkillInfo", "Info/occupationInfo"];

    [PopupField("Tab")] SkelnTabGroup skillEquipTabGroup;
    [PopupField("SkillInfo")] HeroSkillSlots skills;

    bool isShowEquipPanel = true;

    public void Show(HeroData hero, CR8Hero row)
    {
        ShowEquipment(hero);
        for (int job = 1; job <= JobCount; job++)
            rootObj.Child($"Info/occupationInfo/attrItem{job}").Active = row.HeroJob.Contains(job);
        skills.Show(row, hero.Level);
    }

    [PopupEvent(TEventType.ScreenLayoutChanged)]
    public void DoSwitchEquipOrSkillPl()
    {
        bool isBroad = Columns.IsBroad(rootObj);
        foreach (string path in equipmentNodes) rootObj.Child(path).Active = isBroad || isShowEquipPanel;
        foreach (string path in skillNodes) rootObj.Child(path).Active = isBroad || !isShowEquipPanel;
        skills.Arrange();
        skillEquipTabGroup.TurnTabOn(TabOf(isShowEquipPanel));
    }

    protected override void OnLoad()
    {
        rootObj.Child("SwitchBtn").OnClick(() => SwitchPanel(!isShowEquipPanel));
        TabOf(equipment: true).AddTabClickEvent(() => SwitchPanel(toEquipment: true));
        TabOf(equipment: false).AddTabClickEvent(() => SwitchPanel(toEquipment: false));

        rootObj.Child("EquipInfo/BG/GodEquipItem").OnClick(() => FloatTips.FloatKey("Hero_Artifact_Notturned"));
        rootObj.Child("Info/OneKeyPutOnEquipBtn").OnClick(() => SetAllEquipped(true), unless: ReasonNotToEquip);
        rootObj.Child("Info/OneKeyTakeOffEquipBtn").OnClick(() => SetAllEquipped(false), unless: ReasonNotToUnequip);
    }

    protected override void OnHidden() => isShowEquipPanel = true;

    static bool HasEquipment(HeroData hero) => hero.Equips.Exists(id => id > 0);

    static string GetUnchangedReason(HeroData hero) => HasEquipment(hero) ? "Hero_Artifact_Max" : "Hero_Artifact_Noone";

    static void SetAllEquipped(bool isWear) =>
        MessageMgr.Send(new HeroEquipWearQuicklyReq { ID = UIHeroMainPop.ShownHeroId, isWear = isWear });

    Reason? ReasonNotToEquip()
    {
        if (Window.GetCurHeroData() is not { } hero) return null;

        return hero.HasBetterEquipment ? null : GetUnchangedReason(hero);
    }

    Reason? ReasonNotToUnequip() =>
        Window.GetCurHeroData() is { } hero && !HasEquipment(hero) ? "Hero_Artifact_Noone" : null;

    SkelnTab TabOf(bool equipment) => rootObj.Get<SkelnTab>(equipment ? "Tab/Equip" : "Tab/Skill");

    SceneObject SlotOf(int partId) => rootObj.Child($"EquipInfo/BG/EquipItem{partId}");

    void SwitchPanel(bool toEquipment)
    {
        isShowEquipPanel = toEquipment;
        DoSwitchEquipOrSkillPl();
    }

    /// <summary>
    /// Called when a better piece may have become available, for example from the smithy, which opens above this window. Also called when
    /// line-ups change, since better pieces are only pointed out for heroes who fight.
    /// </summary>
    [PopupEvent(TEventType.RefreshAssetAck)]
    [PopupEvent(TEventType.RefreshLineData)]
    void OnEquipmentChanged()
    {
        if (Window.GetCurHeroData() is { } hero) ShowEquipment(hero);
    }

    void ShowEquipment(HeroData hero)
    {
        for (int part = 1; part <= HeroData.Parts; part++) UpdateSlot(hero, part);
    }

    void UpdateSlot(HeroData hero, int partId)
    {
        var slot = SlotOf(partId);
        int worn = hero.GetEquipIdByPart(partId);
        bool hasChoice = HeroGameData.I.GetCanWearEquipListByPartId(partId) is not [];

        slot.Child("emptyStatus").Active = worn < 1 && !hasChoice;
        slot.Child("AddStatus").Active = worn < 1 && hasChoice;
        slot.Child("HeroEquipItem").Active = worn > 0;
        slot.Child("RedIco").Active = hero.IsFighting && hero.IsHaveBetterEquipByPart(partId);
        if (worn > 0) UIHeroNewUtils.SetHeroEquipItemData(slot.Child("HeroEquipItem"), worn);

        slot.OnClick(() =>
        {
            if (worn > 0)
                PopupManager.I.ShowPanel<UIHeroEquipTips>(new UIHeroEquipTipsData { heroId = hero.HeroId, equipId = worn });
            else if (hasChoice)
                PopupManager.I.ShowPanel<UIHeroEquipSelect>(new UIHeroEquipSelectData { heroId = hero.HeroId, partId = partId });
            else
                HeroSupply.OnGoEquipAccess(MetaConfig.Hero_Equ_Have[partId - 1]);
        });
    }

    /// <summary>Updates the hero's equipment, unless the player has switched to another hero.</summary>
    [PopupEvent(TEventType.HeroEquipsRefresh)]
    void OnHeroEquipsRefresh(List<int> slots, long heroId)
    {
        if (Window.GetCurHeroData() is not { } hero || hero.HeroId != heroId) return;

        var changed = slots.FindAll(index => index >= 0);
        if (changed is [])
        {
            FloatTips.FloatKey(GetUnchangedReason(hero));
            return;
        }

        foreach (int index in changed.Where(index => index < HeroData.Parts && hero.GetEquipIdByPart(index + 1) > 0))
            PlayEquipEffect(SlotOf(index + 1));
        Window.Info.UpdatePage2(isRollingNum: true, playHeroVoice: false);
    }

    static void PlayEquipEffect(SceneObject slot)
    {
        UIHelper.Burst(slot.Child("EquipChangeEffect"));
        slot.Get<Animation>().Play("wear");
        GameAudio.PlayAudioInQ5R8(AudioID.UiCardAppointed);
    }

    [PopupEvent(TEventType.HeroSkillLvUpPlay)]
    void OnHeroSkillLvUpPlay(int skillId)
    {
        if (Window.IsTabSelected(ShowTabIndex.TAB_2) && skills.PlaySkillEffect(skillId)) SwitchPanel(toEquipment: false);
    }
}
