using UI.Utils;

namespace UI;

// The lower part of the hero's page, with its two sides: equipment and skills.
public sealed partial class UIHeroMainPop
{
    const int Parts = 3, Jobs = 6, WearSound = 15220061;

    static readonly string[] equipmentSide =
        ["SwitchBtn/Icon1", "EquipInfo", "Info/attrInfo", "Info/OneKeyPutOnEquipBtn", "Info/OneKeyTakeOffEquipBtn"];

    static readonly string[] skillSide = ["SwitchBtn/Icon2", "SkillInfo", "Info/occupationInfo"];

    [PopupField("Root/Page2/Tab")] SkelnTabGroup skillEquipTabGroup;
    [PopupField("Root/Page2/SkillInfo")] HeroSkillSlots skills;

    bool isShowEquipPanel = true;

    /// <summary>Whether the hero's equipment matters: it fights for the player, on the map or, before that opens, in the stages.</summary>
    internal static bool IsFighting(HeroData hero) =>
        MenuOepnUtils.CheckFuncOpenState("Unlock_formation") ? hero.isInLineUp() : hero.isInGameChapterFormation();

    SceneObject SlotOf(int partId) => pageRoot2.Child($"EquipInfo/BG/EquipItem{partId}");

    SkelnTab TabOf(bool equipment) => pageRoot2.Get<SkelnTab>(equipment ? "Tab/Equip" : "Tab/Skill");

    void LoadPanels()
    {
        pageRoot2.Child("SwitchBtn").OnClick(() => TurnPanel(!isShowEquipPanel));
        pageRoot2.Child("EquipInfo/BG/GodEquipItem").OnClick(() => FloatTips.FloatKey("Hero_Artifact_Notturned"));
        pageRoot2.Child("Info/OneKeyPutOnEquipBtn").OnClick(() => WearAll(true));
        pageRoot2.Child("Info/OneKeyTakeOffEquipBtn").OnClick(() => WearAll(false));
        TabOf(equipment: true).AddTabClickEvent((_, _) => TurnPanel(toEquipment: true));
        TabOf(equipment: false).AddTabClickEvent((_, _) => TurnPanel(toEquipment: false));
    }

    void WearAll(bool isWear) => MessageMgr.Send(new HeroEquipWearQuicklyReq { ID = curHeroUniqueId, isWear = isWear });

    void TurnPanel(bool toEquipment)
    {
        isShowEquipPanel = toEquipment;
        DoSwitchEquipOrSkillPl();
    }

    void DoSwitchEquipOrSkillPl()
    {
        foreach (string path in equipmentSide) pageRoot2.Child(path).Active = isShowEquipPanel;
        foreach (string path in skillSide) pageRoot2.Child(path).Active = !isShowEquipPanel;
        skillEquipTabGroup.TurnTabOn(TabOf(isShowEquipPanel));
    }

    void UpdatePanels(HeroData hero, CR8Hero row)
    {
        UpdateSlots(hero);
        for (int job = 1; job <= Jobs; job++) pageRoot2.Child($"Info/occupationInfo/attrItem{job}").Active = row.HeroJob.Contains(job);
        skills.Show(row, hero.Level);
    }

    void UpdateSlots(HeroData hero)
    {
        for (int part = 1; part <= Parts; part++) UpdateSlot(hero, part);
    }

    void UpdateSlot(HeroData hero, int partId)
    {
        var slot = SlotOf(partId);
        int worn = hero.GetEquipIdByPart(partId);
        bool hasChoice = Heroes.GetCanWearEquipListByPartId(partId) is not [];

        slot.Child("emptyStatus").Active = worn < 1 && !hasChoice;
        slot.Child("AddStatus").Active = worn < 1 && hasChoice;
        slot.Child("HeroEquipItem").Active = worn > 0;
        slot.Child("RedIco").Active = IsFighting(hero) && hero.IsHaveBetterEquipByPart(partId);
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

    /// <param name="slots">For each slot its index if it changed, else -1.</param>
    void OnHeroEquipsRefresh(List<int> slots)
    {
        if (GetCurHeroData() is not { } hero) return;

        var changed = slots.FindAll(index => index >= 0);
        if (changed is [])
        {
            FloatTips.FloatKey(hero.Equips.Exists(id => id > 0) ? "Hero_Artifact_Max" : "Hero_Artifact_Noone");
            return;
        }

        foreach (int index in changed.Where(index => index < Parts && hero.GetEquipIdByPart(index + 1) > 0))
        {
            Burst(SlotOf(index + 1).Child("EquipChangeEffect"));
            SlotOf(index + 1).Get<Animation>().Play("wear");
            GameAudio.PlayAudioInQ5R8(WearSound);
        }
        UpdatePage2(isRollingNum: true, playHeroVoice: false);
    }

    void OnHeroSkillLvUpPlay(int skillId)
    {
        if (curTabIndex == ShowTabIndex.TAB_2 && skills.Celebrate(skillId)) TurnPanel(toEquipment: false);
    }
}
