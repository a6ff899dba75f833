namespace Dizi.UI;

public sealed partial class UILevel
{
    [PopupField("Root/Battle/button_group")] LevelTies ties;
}

/// <summary>Button for the hero promised by the camp's bonds. After they have joined, a button for the bonds takes its place.</summary>
public sealed class LevelTies(SceneObject root) : LevelPart(root)
{
    [PopupField("BtnCampTie")] SceneObject campTieBtn;
    [PopupField("BtnCampTie/Red")] SceneObject campTieRed;
    [PopupField("New_hero")] SceneObject campTieHeroBtn;
    [PopupField("New_hero/sp_hero")] SceneObject campTieHeroEventBtn;
    [PopupField("New_hero/HeroFlag")] SceneObject campTieHeroRed;
    [PopupField("New_hero/slider")] SceneObject campTieHeroNode;

    static CampTiesMgr Ties => CampTiesMgr.I;

    public override void OnPreparing() => SetCampTieBtn();

    protected override void OnLoad()
    {
        campTieBtn.OnClick(OpenCampTies);
        campTieHeroEventBtn.OnClick(OpenCampTiesReward);
    }

    /// <summary>Updates the buttons and may start a guide.</summary>
    [PopupEvent(TEventType.OnCampTieChange)]
    [PopupEvent(TEventType.OnCampTieRewardChange)]
    [PopupEvent(TEventType.OnCampTieRewardClaim)]
    public void SetCampTieBtn()
    {
        bool isOpen = Ties.CampTieHeroReceiveAck() && MenuOepnUtils.CheckFuncOpenState("Unlock_Mercenary_award");
        bool isClaimed = Ties.CampTieHeroClaimed();
        campTieHeroBtn.Active = isOpen && !isClaimed;
        campTieBtn.Active = isOpen && isClaimed && MenuOepnUtils.CheckFuncOpenState("Unlock_Mercenary_Fetters");

        if (campTieBtn.Active) SetCampTieRed();
        if (campTieHeroBtn.Active) SetCampTieHeroRed();
        if (campTieHeroBtn.IsActiveInScene && !PopupManager.I.AnyPopup) ShowHeroGuide();
    }

    static void ShowHeroGuide()
    {
        var occasion = Ties.CanHeroClaim() ? TriggerGuideEnum.OnCampTiesRewardFinish : TriggerGuideEnum.OnCampTiesRewardOpen;
        GuideConfig.DoTriigerGuide(occasion, 0);
    }

    void SetCampTieRed() => campTieRed.Active = Ties.CheckHasNew();

    void SetCampTieHeroRed()
    {
        Ties.GetRewaedProgress_Fix(out var keys, out var progress);
        UIHelper.FillList(campTieHeroNode, keys, (node, key) =>
            node.Child("activated").Active = progress[key] is [var done, var goal] && done >= goal);
        campTieHeroRed.Active = Ties.ShowRewardRed();
        if (CH<CR8Hero>.I(Ties.GetRewardHero()) is { } hero)
            UIHelper.SetImage(campTieHeroEventBtn.Get<Image>("Img"), hero.Icon1, "NewItem");
    }

    void HideCampTieRed() => campTieRed.Active = false;

    void HideCampTieHeroRed()
    {
        Ties.ClearRedFlag();
        campTieHeroRed.Active = Ties.ShowRewardRed();
    }

    void OpenCampTies()
    {
        HideCampTieRed();
        PopupManager.I.ShowDialog<UICampTies>();
    }

    void OpenCampTiesReward()
    {
        HideCampTieHeroRed();
        PopupManager.I.ShowPanel<UICampTiesRewardPop>(new TiesRewardData { HeroID = Ties.GetRewardHero() });
    }
}
