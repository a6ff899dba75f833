using Way = UI.UIComplementPopItemEnum;

namespace UI;

// What the shown line-up can do, and where more heroes and line-ups come from.
public sealed partial class UIHero_Upgrade
{
    [PopupField("Root/HeroNode/Heart")] SceneObject recoverBtn;
    [PopupField("Root/HeroNode/Retire")] SceneObject retireBtn;
    [PopupField("Root/HeroNode/AddHero")] SceneObject addHeroBtn;

    static void OnClickRecruitHeroBtn() => PopupManager.I.ShowLayer<UIHero_Upgrade_RecruitHero>();

    /// <summary>The line-up has nobody. Who owns no heroes either gets one first.</summary>
    void OnClickAddHeroBtn()
    {
        if (LineUp is { } lineup && Heroes.GetHaveHeroList() is not [])
            PopupManager.I.ShowLayer<UIChangeHero>(new UIChangeHero.CreateData { TeamIndex = lineup.index });
        else
            OnClickRecruitHeroBtn();
    }

    static void OnClickRecruitHero()
    {
        var tavern = new ComplementPopData(Way.HeroRecruit, ShopBtnTypeEnum.Desc, () =>
        {
            PopupManager.I.ClosePopup<UIComplementPop>();
            OnClickRecruitHeroBtn();
        });
        PopupManager.I.ShowPanel<UIComplementPop>(new UIComplementPopData { popShowEnum = UIComplementPopEnum.Hero, datas = [tavern] });
    }

    static void SayWhatOpensTheNext() => FloatTips.FloatMsg(ClosedLineUp.WhatOpens(LineUps.LockedCount));

    void LoadLineUp()
    {
        recoverBtn.OnClick(() => UIHero_Cure.Open(LineUp));
        retireBtn.OnClick(OnClickLineDownBtn);
        addHeroBtn.OnClick(OnClickAddHeroBtn);
        addLineUpBtn.OnClick(SayWhatOpensTheNext);
        sceneObject.Child("Root/HeroNode/TopRight/Recruit").OnClick(OnClickRecruitHeroBtn);
        sceneObject.Child("Root/HeroNode/TopRight/List").OnClick(BackToRoster);
    }

    void SetRePowerBtnVisible()
    {
        var lineup = LineUp is { heroes: not [] } manned ? manned : null;
        bool isWeak = lineup?.combatPower < lineup?.combatPowerMax && GameTime.Time < lineup?.recoverTime;
        retireBtn.Active = lineup != null && !isWeak;
        recoverBtn.Active = isWeak && IsHome(lineup!);
    }

    static bool IsHome(Lineup lineup) => lineup.state == (int)LineupState.LineupStateDefender;

    void OnClickLineDownBtn()
    {
        if (LineUp is not { heroes: not [] } lineup) return;

        if (IsHome(lineup))
            MessageMgr.Send(new LineupBuildRemoveReq { index = lineup.index });
        else
            FloatTips.FloatKey("ERRCODE_lineupisnotidle");
    }
}
