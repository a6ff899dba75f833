using Way = UI.UIComplementPopItemEnum;

namespace UI;

/// <summary>Actions for the selected line-up, and ways to get more heroes.</summary>
sealed class GrowthLineUp(SceneObject root) : WindowPart<UIHero_Upgrade>(root)
{
    [PopupField("Heart")] SceneObject recoverBtn;
    [PopupField("Retire")] SceneObject retireBtn;

    public static void OnClickRecruitHero()
    {
        var tavern = new ComplementPopData(Way.HeroRecruit, ShopBtnTypeEnum.Desc, () =>
        {
            PopupManager.I.ClosePopup<UIComplementPop>();
            OnClickRecruitHeroBtn();
        });
        PopupManager.I.ShowPanel<UIComplementPop>(new UIComplementPopData { popShowEnum = UIComplementPopEnum.Hero, datas = [tavern] });
    }

    /// <summary>Lets the player choose heroes for an empty line-up. Players without heroes are taken to the tavern.</summary>
    public void OnClickAddHeroBtn()
    {
        if (Window.Tabs.Shown is { } lineup && HeroGameData.I.GetHaveHeroList() is not [])
            PopupManager.I.ShowLayer<UIChangeHero>(new UIChangeHero.CreateData { TeamIndex = lineup.index });
        else
            OnClickRecruitHeroBtn();
    }

    public void SetRePowerBtnVisible()
    {
        if (Window.Tabs.Shown is not { heroes: not [] } lineup)
        {
            retireBtn.Active = false;
            recoverBtn.Active = false;
            return;
        }

        bool isWeak = lineup.combatPower < lineup.combatPowerMax && GameTime.Time < lineup.recoverTime;
        retireBtn.Active = !isWeak;
        recoverBtn.Active = isWeak && IsHome(lineup);
    }

    protected override void OnLoad()
    {
        recoverBtn.OnClick(() => UIHero_Cure.Open(Window.Tabs.Shown));
        retireBtn.OnClick(
            () => MessageMgr.Send(new LineupBuildRemoveReq { index = Window.Tabs.Shown!.index }),
            unless: () => Window.Tabs.Shown is { heroes: not [] } lineup && IsHome(lineup) ? null : "ERRCODE_lineupisnotidle");
        rootObj.Child("AddHero").OnClick(OnClickAddHeroBtn);
        rootObj.Child("TopRight/Recruit").OnClick(OnClickRecruitHeroBtn);
        rootObj.Child("TopRight/List").OnClick(Window.ReturnToRoster);
    }

    protected override void OnShown() => Every(1, SetRePowerBtnVisible);

    static void OnClickRecruitHeroBtn() => PopupManager.I.ShowLayer<UIHero_Upgrade_RecruitHero>();

    static bool IsHome(Lineup lineup) => lineup.state == (int)LineupStateDefender;
}
