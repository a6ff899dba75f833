using UI.Utils;

namespace UI;

// The upper part of the hero's page: who it is, its figures, the lock and the arrows.
public sealed partial class UIHeroMainPop
{
    const int FlyingIcons = 10;

    internal static readonly (string NameKey, Func<HeroData, long> Of)[] Attributes =
    [
        ("ui_soldier_attribute_attack", hero => hero.Attack),
        ("ui_soldier_attribute_define", hero => hero.Defense),
        ("ui_soldier_attribute_hp", hero => hero.Hp),
        ("Hero_Number_of_army", hero => hero.SoldierLimit),
    ];

    [PopupField("Root/Page2")] HeroPortrait portrait;
    [PopupField("Root/Page2/TopRight/LockBtn")] SceneObject lockBtn;
    [PopupField("Root/Page2/TopRight/LineUpBtn")] SceneObject lineUpBtn;
    [PopupField("Root/Page2/TopRight/InfoBtn")] SceneObject symbiontInfoBtn;
    [PopupField("Root/Page2/TopRight/LvBackBtn")] SceneObject lvBackBtn;
    [PopupField("Root/FlyHeroExp")] SceneObject flyHeroExp;
    [PopupField("Root/FlyHeroStone")] SceneObject flyHeroStone;

    List<HeroData> heroList = [];
    PowerChange powerChange = null!;
    RollingFigure[] figures = [];

    /// <param name="num">1 for the next hero, -1 for the one before. The list is a ring.</param>
    public void DoSwitchHeroInfoPage(int num)
    {
        if (heroList is []) return;

        int next = heroList.FindIndex(hero => hero.HeroId == curHeroUniqueId) + num;
        SetCurHeroId(heroList[next < 0 ? ^1 : next % heroList.Count].HeroId);
        powerChange.Stop();
        UpdatePage2(isRollingNum: false, playHeroVoice: true);
    }

    void LoadInfo()
    {
        powerChange = new(sceneObject.Child("Root/PowerChangeTips"), pageRoot2.Child("Info/powerInfo/UI_zhanlikuang_shengji"));
        figures = [.. getWidget<UIHeroMain>()!.TextProperty.Select(text => new RollingFigure(text))];

        pageRoot2.Child("Arrow/LeftArrow").OnClick(() => DoSwitchHeroInfoPage(-1));
        pageRoot2.Child("Arrow/RightArrow").OnClick(() => DoSwitchHeroInfoPage(1));
        lockBtn.OnClick(() => MessageMgr.Send(new HeroLockReq { @lock = GetCurHeroData()?.Locked == false, IDs = [curHeroUniqueId] }));
        lineUpBtn.OnClick(() =>
            PopupManager.I.ShowPanel<UIHero_Upgrade_ChooseTroop>(new UIHero_Upgrade_ChooseTroopData { heroID = curHeroUniqueId }));
        symbiontInfoBtn.OnClick(() =>
            PopupManager.I.ShowPanel<UIHeroSymbiontTips>(new UIHeroSymbiontTipsData { heroUniqueId = curHeroUniqueId }));
        lvBackBtn.OnClick(() => PopupManager.I.ShowPanel<UIHeroLvBack>(new UIHeroLvBackData { tarHeroId = curHeroUniqueId }));
        foreach (var (index, attribute) in Attributes.Index())
        {
            var item = pageRoot2.Child($"Info/attrInfo/attrItem{index + 1}");
            item.OnClick(() => OnClickAttrItem(item, attribute.NameKey));
        }
    }

    static void OnClickAttrItem(SceneObject item, string nameKey) => UIBubbleTipsMgr.I.ShowTip(new UIBubbleTipsMgr.UIBubbleTipsArgs
    {
        desc = LocalizationMgr.Get(nameKey),
        pos = UIHelper.CenterOf(item.Transform),
        PosOffset = new(0, item.RectTransform.Size.Y / 2, 0),
        arrowDir = ArrowDir.Down,
        isOpenTFHorizontalFit = true,
    });

    void ShowPage2()
    {
        heroList = Heroes.GetAllHeroDataList(Game.Data.HeroSortType.QUALITY);
        if (GetCurHeroData() == null && heroList is [var best, ..]) SetCurHeroId(best.HeroId);

        UpdatePage2(isRollingNum: false, playHeroVoice: true);
        DoSwitchEquipOrSkillPl();
    }

    void UpdatePage2(bool isRollingNum, bool playHeroVoice)
    {
        if (!IsShow || curTabIndex != ShowTabIndex.TAB_2 || GetCurHeroData() is not { HeroCfg: { } row } hero) return;

        topResBar2.UpdateResBar();
        portrait.Show(hero, hero.StarLv, playHeroVoice);
        portrait.ShowPower(hero.Power);
        foreach (var (figure, attribute) in figures.Zip(Attributes)) figure.Show(attribute.Of(hero), isRollingNum);

        ShowLock(hero.Locked);
        ShowLineUpBtn();
        symbiontInfoBtn.Active = hero.IsSymbiont;
        lvBackBtn.Active = !hero.IsSymbiont && !hero.isInAltar() && hero.Level > hero.GiftLevel;
        SetBtns(hero);
        UpdatePanels(hero, row);
    }

    void ShowLock(bool isLocked)
    {
        lockBtn.Child("Icon1").Active = isLocked;
        lockBtn.Child("Icon2").Active = !isLocked;
    }

    /// <summary>For heroes who serve in no line-up yet.</summary>
    void ShowLineUpBtn() =>
        lineUpBtn.Active = MenuOepnUtils.CheckFuncOpenState("Unlock_formation") && GetCurHeroData()?.isInLineUp() == false;

    void OnHeroLockAck(HeroLockAck answer)
    {
        if (answer.IDs is []) return;

        if (answer.IDs.Contains(curHeroUniqueId)) ShowLock(answer.@lock);
        FloatTips.FloatKey(answer.@lock ? "Hero_Louckin" : "Hero_Unlouckin");
    }

    void OnSymbiosisChanged() => UpdatePage2(isRollingNum: true, playHeroVoice: true);

    void OnHeroPowerChanged(long heroId, long before)
    {
        if (heroId == curHeroUniqueId && GetCurHeroData() is { } hero) powerChange.Play(before, hero.Power);
    }

    void OnUIHeroLvBack(long heroId, int oldLevel, long oldPower)
    {
        var refund = Heroes.GetHeroById(heroId)?.Before?.LevelRefund() ?? [];
        PopupManager.I.ShowPanel<UIGetRewardList>(new UIGetRewardListData { rewards = refund, flyAssets = false, callBack = TakeRefund });

        void TakeRefund()
        {
            EventMgr.FireEvent(TEventType.HeroPowerDown, heroId, oldPower);
            UpdatePage2(isRollingNum: false, playHeroVoice: true);
            FlyToBar(flyHeroExp, topResBar2.ExperienceIcon);
            if (refund.Count > 1) FlyToBar(flyHeroStone, topResBar2.StoneIcon);
        }
    }

    void FlyToBar(SceneObject icon, Transform counter, Action? onAllArrived = null) => UIHelper.Fly(
        icon, sceneObject.Child("Root").Transform, flyHeroExp.Transform.Position, counter.Position, FlyingIcons,
        lastItemReachCallBack: onAllArrived);
}
