using Guide;
using UI.Utils;
using Way = UI.UIComplementPop.UIComplementPopItemEnum;

namespace UI;

// What the shown line-up can do, and where more heroes and line-ups come from.
public sealed partial class UIHero_Upgrade
{
    const string ResearchKey = "City_Academy";
    const int LineUpTech = 3;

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

    static void OnClickRecruitHero() => OfferMore(UIComplementPopEnum.Hero, new ComplementPopData(Way.HeroRecruit, ShopBtnTypeEnum.Desc, () =>
    {
        PopupManager.I.ClosePopup<UIComplementPop>();
        OnClickRecruitHeroBtn();
    }));

    static void OfferMore(UIComplementPopEnum missing, params List<ComplementPopData> ways) =>
        PopupManager.I.ShowPanel<UIComplementPop>(new UIComplementPopData { popShowEnum = missing, datas = ways });

    /// <summary>The technology for line-ups opens the next one, while it can still rise.</summary>
    static void OfferLineUp()
    {
        if (Game.Data.GameData.I.SkillData.MTechs.GetValueOrDefault(LineUpTech) is { MaxLevel: false })
            OfferMore(UIComplementPopEnum.Queue, new ComplementPopData(Way.Tech, ShopBtnTypeEnum.Desc, GoToTech));
        else
            OfferMore(UIComplementPopEnum.Queue);
    }

    static void GoToTech()
    {
        if (!MenuOepnUtils.CheckFuncOpenState(ResearchKey))
        {
            FloatTips.FloatMsg(LocalizationMgr.Format("DIZI_37", MenuOepnUtils.GetFuncOpenGameLevel(ResearchKey)));
            return;
        }

        PopupManager.I.ClosePopup<UIComplementPop>();
        PopupManager.I.ShowLayer<UITech>();
        var step = new UIGuidItem
        {
            UIName = nameof(UITech),
            UIItem = UITech.PathOf(LineUpTech),
            slide = true,
            closeDelay = 3,
        };
        UIGuid.StartGuid(new UIGuidData { guidItems = [step] }, forceGuid: true);
    }

    void LoadLineUp()
    {
        recoverBtn.OnClick(() => UIHero_Cure.Open(LineUp));
        retireBtn.OnClick(OnClickLineDownBtn);
        addHeroBtn.OnClick(OnClickAddHeroBtn);
        addLineUpBtn.OnClick(OfferLineUp);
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
