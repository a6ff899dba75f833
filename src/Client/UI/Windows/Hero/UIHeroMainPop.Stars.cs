using Game.Utils;
using Guide;
using UIComponent;
using Choice = Game.Data.HeroGameData.awakeData;
using HeroGameData = Game.Data.HeroGameData;

namespace UI;

// The fourth page: a star for one hero, paid with others. First the list asks who gets it, then who is used up.
public sealed partial class UIHeroMainPop
{
    const int P4_ONE_ROW_COUNT = 5, MostCosts = 3;
    const float FlightSeconds = .3f, ScrollSeconds = .6f, CostScale = .8f, BelowIcon = -28;

    [PopupField("Root/Page4")] SceneObject pageRoot4;
    [PopupField("Root/Page4/TopLeft")] SceneObject namePlate;
    [PopupField("Root/Page4/FlyHeroItem")] SceneObject p4FlyHeroItem;
    [PopupField("Root/Page4/PreviewBtn")] SceneObject p4PreviewBtn;
    [PopupField("Root/Page4/ListBG/CostNode")] SceneObject p4CostNode;
    [PopupField("Root/Page4/ListBG/OneKeyStarUpBtn")] SceneObject p4OneKeyStarUpBtn;
    [PopupField("Root/Page4/ListBG/Tips_di")] SceneObject p4TipsDiNode;
    [PopupField("Root/Page4/ListBG/HeroSkeletal")] SceneObject p4SkeletalHeroNode;
    [PopupField("Root/Page4/ListBG/Scroll")] ExpandCircularScrollView p4HeroScrollViewPro;

    readonly List<UIHeroMain_Page4_HeroItem> starItems = [];
    List<Choice> p4AwakeHeroArr = [];
    Choice p4CurAwakeData = new();
    List<Game.Data.HeroGameData.oneKeyStarUpItemInfo> starPlan = [];
    bool planIsForLowStars, waitStarUpAckLock;

    /// <summary>Chooses who gets the star.</summary>
    public void SetUpStarMainHeroChoose(HeroData heroObj)
    {
        var known = p4AwakeHeroArr.Find(each => each.mainHid == heroObj.HeroId);
        if (known.mainHid == heroObj.HeroId && CanRise(heroObj, known)) Choose(known.Clone());
    }

    /// <summary>Says why, if the hero can't.</summary>
    static bool CanRise(HeroData hero, Choice choice)
    {
        string? reason = hero switch
        {
            { IsSymbiont: true } => "Hero_Symbiosis_Level",
            _ when !HasReachedTop(hero) => choice.checkNum > 0 ? null : "Hero_Star_Cannt_Levelup",
            _ => hero.isOpenAwake() ? "Hero_Star_max2" : "Hero_Star_max1",
        };
        if (reason != null) FloatTips.FloatKey(reason);
        return reason == null;
    }

    internal static bool HasReachedTop(HeroData hero) =>
        !hero.IsSymbiont && (hero.isOpenAwake() ? hero.AwakeLv >= hero.MaxAwakeLv : hero.HeroCfg?.StarRating >= hero.MaxStarLv);

    SceneObject CostPlace(int number) => p4CostNode.Child($"CostItems/costItem{number}");

    void LoadStars()
    {
        pageRoot4.Child("HelpBtn").OnClick(() => UIMsgBox.Push(
            EMsgBoxType.one_nc, LocalizationMgr.Get("MAIL_mail_pop_up_title"), LocalizationMgr.Get("Hero_Starup_Tips"),
            new(LocalizationMgr.Get("LC_MENU_confirm_cap"))));
        p4PreviewBtn.OnClick(() =>
            PopupManager.I.ShowPanel<UIHeroUpStarPreview>(new UIHeroUpStarPreviewData { heroId = p4CurAwakeData.mainHid }));
        p4OneKeyStarUpBtn.OnClick(() => PopupManager.I.ShowPanel<UIHeroOneKeyUpStar>(
            new UIHeroOneKeyUpStarData { upStarList = starPlan, isOneKeyUpStar = planIsForLowStars }));
        p4CostNode.Child("CostItems/tarItem").OnClick(ForgetChoice);
    }

    /// <summary>A choice never survives a new list.</summary>
    void UpdatePage4()
    {
        p4CurAwakeData = new();
        p4AwakeHeroArr = Heroes.GetAwakeRoleArr();
        p4FlyHeroItem.Active = false;
        starItems.Clear();
        p4HeroScrollViewPro.ShowCells<UIHeroMain_Page4_HeroItem>(p4AwakeHeroArr.Count, P4_ONE_ROW_COUNT, (item, index) =>
        {
            if (!starItems.Contains(item)) starItems.Add(item);
            item.Show(p4AwakeHeroArr[index], p4CurAwakeData, this);
        });
        UpdateAwakeInfo();
        GuideConfig.DoTriigerGuide(TriggerGuideEnum.FirstEnterHeroUpStar, 0);
    }

    void ForgetChoice()
    {
        p4CurAwakeData = new();
        UpdateAwakeInfo();
    }

    void UpdateAwakeInfo()
    {
        var hero = Heroes.GetHeroById(p4CurAwakeData.mainHid);
        bool hasChoice = hero?.HeroCfg != null;
        if (!hasChoice) starPlan = Heroes.MakeOneKeyStarUpList(out planIsForLowStars);

        namePlate.Active = p4CostNode.Active = p4PreviewBtn.Active = hasChoice;
        p4TipsDiNode.Active = !hasChoice;
        p4OneKeyStarUpBtn.Active = !hasChoice && starPlan is not [];
        p4OneKeyStarUpBtn.Get<Text>("Text").Value = LocalizationMgr.Get(planIsForLowStars ? "Hero_Starup_All" : "Hero_4Starup_All");

        var tab = ButtonOf(ShowTabIndex.TAB_4);
        tab.Child("Selected/icon").Active = !hasChoice;
        var label = tab.Get<Text>("Selected/Text");
        label.Value = LocalizationMgr.Get(hasChoice ? "level_Hero_Star_now" : "Hero_Star_Level_Up");
        label.RectTransform.AnchoredPosition = new(0, hasChoice ? 0 : BelowIcon);

        HeroFigure.Show(p4SkeletalHeroNode, hero?.HeroCfg, hero?.HeroCfg?.BustIcon3);
        if (hero is { HeroCfg: { } row }) UpdateAwakeMainItem(hero, row);
        foreach (var item in starItems) item.UpdateMarks(p4CurAwakeData);
    }

    void UpdateAwakeMainItem(HeroData hero, CR8Hero row)
    {
        var plate = namePlate.Child("NameBg");
        plate.Get<Text>("NameText").Value = $"{UIHeroNewUtils.LevelText(hero.Level)} {LocalizationMgr.Get(row.Name)}";
        UIHeroNewUtils.SetGrade(plate.Child("GradeIcon"), row.HeroLetter);
        UIHeroNewUtils.SetSoldierKind(plate.Get<Image>("SoldierTypeIcon"), row.SoldiersType);
        HeroUtils.SetHeroStarItem(plate.Child("StarBG"), hero.StarLv);

        UIHeroNewUtils.SetHeroItemData(p4CostNode.Child("CostItems/tarItem/HeroItemNew"), hero);

        var costs = TableSet.Current.StarCosts(row, hero.AwakeLv);
        for (int number = 1; number <= MostCosts; number++)
        {
            CostPlace(number).Active = number <= costs.Count;
            if (number <= costs.Count) ShowCost(number, costs[number - 1], row);
        }
    }

    void ShowCost(int number, StarCost cost, CR8Hero rising)
    {
        var place = CostPlace(number);
        var card = place.Child("HeroItemNew");
        var given = Heroes.GetHeroById(p4CurAwakeData.costArr[number - 1]);
        if (given != null)
            UIHeroNewUtils.SetHeroItemData(card, given);
        else
            StarCostCard.Show(card, cost, rising);

        place.Child("addBG").Active = given == null;
        place.OnClick(Touch);

        void Touch()
        {
            if (given == null)
                GotoCostItemAccess(cost, rising);
            else
                TakeBack(given.HeroId);
        }
    }

    static void GotoCostItemAccess(StarCost cost, CR8Hero rising)
    {
        List<ComplementPopData> ways = [];
        string[] codes = cost.Kind == StarCostKind.SameFamily
            ? [.. CH<CR8Hero>.I(StarCostCard.NamedHero(cost, rising))?.StarHave.Select(way => $"{way}") ?? []]
            : ["1"];
        foreach (string code in codes) Heroes.GetComplementPopDataByTypeId(code, ref ways);
        if (ways is not [])
            PopupManager.I.ShowPanel<UIComplementPop>(new UIComplementPopData { popShowEnum = UIComplementPopEnum.Hero, datas = ways });
    }

    /// <summary>A tap on a hero of the list: what it does follows from the mark that the hero wears.</summary>
    internal void OnClickAwakeItemCallBack(UIHeroMain_Page4_HeroItem item)
    {
        if (item.heroObj is not { } hero) return;

        switch (StarMark.Of(hero, item.itemAwakeData, p4CurAwakeData))
        {
            case StarMark.Unchosen or StarMark.Top when p4CurAwakeData.mainHid == 0:
                if (!CanRise(hero, item.itemAwakeData)) break;
                Choose(item.itemAwakeData.Clone());
                FlySelectHeroItem(item, p4CostNode.Child("CostItems/tarItem"), hero, 1);
                break;
            case StarMark.Rising: ForgetChoice(); break;
            case StarMark.Given: TakeBack(hero.HeroId); break;
            case StarMark.Fits: AskToGive(item, hero); break;
            default: ExplainRefusal(hero); break;
        }
    }

    void Choose(Choice choice)
    {
        p4CurAwakeData = choice;
        UpdateAwakeInfo();
        ScrollToMaterials(1);
    }

    void TakeBack(long heroId)
    {
        p4CurAwakeData.costArr[p4CurAwakeData.costArr.IndexOf(heroId)] = 0;
        UpdateAwakeInfo();
    }

    /// <summary>Who serves elsewhere isn't used up without a question.</summary>
    void AskToGive(UIHeroMain_Page4_HeroItem item, HeroData hero)
    {
        string? question = hero.isInDefendGateAppoint() ? "Hero_Starup_Appoint" : hero.isInLineUp() ? "Hero_Starup_Marching" : null;
        if (hero.Locked)
            FloatTips.FloatKey("Hero_Lock");
        else if (question == null)
            Give(item, hero);
        else
            UIMsgBox.Push(
                EMsgBoxType.two_nc, LocalizationMgr.Get("PLAYER_settings_tips"), LocalizationMgr.Get(question),
                new(LocalizationMgr.Get("LC_MENU_cancel_cap")), new(LocalizationMgr.Get("LC_MENU_confirm_cap"), () => Give(item, hero)),
                ButtonColorGroup.BlueGlod);
    }

    void Give(UIHeroMain_Page4_HeroItem item, HeroData hero)
    {
        int place = StarMark.FreePlace(p4CurAwakeData);
        if (place == 0) return;

        p4CurAwakeData.costArr[place - 1] = hero.HeroId;
        UpdateAwakeInfo();
        FlySelectHeroItem(item, CostPlace(place), hero, CostScale);
        if (place == 1) ScrollToMaterials(2);
    }

    void ExplainRefusal(HeroData hero)
    {
        string? reason = hero.Locked ? "Hero_Lock" : p4CurAwakeData.canNotCostHeroDict.GetValueOrDefault(hero.HeroId) switch
        {
            1 => "Hero_Starup_Marching_Tips",
            2 => "Hero_Starup_Symbiotic_Marching_Tips",
            3 => "Hero_Starup_Defend_Tips",
            _ => StarMark.FreePlace(p4CurAwakeData) > 0 ? "Hero_Star_Misstake" : null,
        };
        if (reason != null) FloatTips.FloatKey(reason);
    }

    void FlySelectHeroItem(UIHeroMain_Page4_HeroItem from, SceneObject to, HeroData hero, float scale)
    {
        UIHeroNewUtils.SetHeroItemData(p4FlyHeroItem, hero);
        Tween.KillAll(p4FlyHeroItem.Transform);
        p4FlyHeroItem.Active = true;
        p4FlyHeroItem.Transform.LocalScale = new(scale);
        p4FlyHeroItem.Transform.Position = UIHelper.CenterOf(from.Transform);
        Tween.Move(p4FlyHeroItem.Transform, UIHelper.CenterOf(to.Transform), FlightSeconds).OnEnd(() => p4FlyHeroItem.Active = false);
    }

    /// <summary>Brings the first hero who fits a place into view.</summary>
    void ScrollToMaterials(int place)
    {
        var fitting = p4CurAwakeData.GetCostArr(place);
        int index = p4AwakeHeroArr.FindIndex(each => each.mainHid != p4CurAwakeData.mainHid && fitting.Contains(each.mainHid));
        if (index < 0 || place > p4CurAwakeData.checkNum) return;

        var scroll = p4HeroScrollViewPro.SceneObject.Get<ScrollArea>();
        float room = scroll.SceneObject.RectTransform.Rect.Size.Y;
        float target = Math.Min(
            index / P4_ONE_ROW_COUNT * p4HeroScrollViewPro.GetCellObjectHeight(), Math.Max(0, scroll.Content.Size.Y - room));
        float start = scroll.Content.AnchoredPosition.Y;

        scroll.Velocity = default;
        Tween.KillAll(scroll);
        Tween.Run(scroll, ScrollSeconds, part => p4HeroScrollViewPro.SetContentPositionY(float.Lerp(start, target, part)));
    }

    void HandleTab4BtnClick()
    {
        if (p4CurAwakeData.mainHid == 0 || waitStarUpAckLock) return;

        if (p4CurAwakeData.costArr.Count(id => id > 0) < p4CurAwakeData.checkNum)
        {
            FloatTips.FloatKey("Hero_Star_Insufficient");
            return;
        }

        waitStarUpAckLock = true;
        MessageMgr.Send(
            new HeroStepsUpgradeReq { heroID = p4CurAwakeData.mainHid, consumeID = [.. p4CurAwakeData.costArr], preview = true });
    }

    void OnHeroStarUpAck(HeroStepsUpgradeAck answer)
    {
        waitStarUpAckLock = false;
        if (!IsShow || answer is not { err: ErrCode.ErrCodeSuccess, hero: { } record }) return;

        if (answer.preview)
        {
            PopupManager.I.ShowPanel<UIHeroUpStarDetails>(
                new UIHeroUpStarDetailsData { virtualHeroData = new HeroData(record), mainHeroAwakeData = p4CurAwakeData.Clone() });
            return;
        }

        PopupManager.I.ClosePopup<UIHeroUpStarDetails>();
        PopupManager.I.ShowPanel<UIHeroUpStarSucc>(
            new UIHeroUpStarSuccData { servHeroData = record, callBack = () => TakeBackMaterials(answer.revert, record.heroId) });
    }

    void TakeBackMaterials(List<TypIDVal> revert, long heroId)
    {
        if (revert is [])
        {
            Finish();
            return;
        }

        PopupManager.I.ShowPanel<UIGetRewardList>(new UIGetRewardListData
        {
            rewards = revert,
            flyAssets = false,
            callBack = () =>
            {
                Finish();
                FlyMaterials(revert);
            },
        });

        void Finish() => EventMgr.FireEvent(TEventType.HeroUpStarComplete, heroId);
    }

    /// <summary>The page has no counters; they come for what flies into them. Equipment goes into the bag unseen.</summary>
    void FlyMaterials(List<TypIDVal> materials)
    {
        bool hasExperience = materials.Exists(part => part.typ == Cfg.AssetType.Vm);
        bool hasStones = materials.Exists(part => part.typ == Cfg.AssetType.Item && CH<CItem>.I(part.ID) is { Class: not "item_equip" });
        if (!hasExperience && !hasStones) return;

        topResBar2.Show(experience: true, rebirthStones: true);
        topResBar2.UpdateResBar();
        if (hasExperience) FlyToBar(flyHeroExp, topResBar2.ExperienceIcon, HideBar);
        if (hasStones) FlyToBar(flyHeroStone, topResBar2.StoneIcon, HideBar);

        void HideBar()
        {
            if (curTabIndex == ShowTabIndex.TAB_4) topResBar2.Show();
        }
    }

    void OnHeroUpStarComplete()
    {
        if (curTabIndex == ShowTabIndex.TAB_4) UpdatePage4();
        UpdateTabsRedPoint();
    }

    void OnUIHeroOneKeyUpStar(List<TypIDVal> gains)
    {
        PopupManager.I.ClosePopup<UIHeroOneKeyUpStar>();
        if (gains is not []) PopupManager.I.ShowPanel<UIGetRewardList>(new UIGetRewardListData { rewards = gains });
        OnHeroUpStarComplete();
    }
}

/// <summary>What a hero in the list is to the star that is being chosen.</summary>
static class StarMark
{
    public const int Unchosen = 0, Rising = 1, Fits = 2, Given = 3, Useless = 4, Top = 5;

    public static int Of(HeroData hero, Choice own, Choice choice)
    {
        if (choice.mainHid == 0) return hero.IsSymbiont || UIHeroMainPop.HasReachedTop(hero) || own.checkNum < 1 ? Top : Unchosen;
        if (hero.HeroId == choice.mainHid) return Rising;
        if (choice.costArr.Contains(hero.HeroId)) return Given;
        return FreePlace(choice) is > 0 and var place && choice.GetCostArr(place).Contains(hero.HeroId) ? Fits : Useless;
    }

    /// <summary>From 1; 0 when all are taken.</summary>
    public static int FreePlace(Choice choice) => 1 + choice.costArr.Take(choice.checkNum).ToList().IndexOf(0);
}

/// <summary>A hero in the list of the star page.</summary>
public sealed class UIHeroMain_Page4_HeroItem : UIGridItem
{
    public SceneObject heroItemGa = null!, redIcon = null!;

    internal HeroData? heroObj;
    internal Choice itemAwakeData;

    internal void Show(Choice own, Choice choice, UIHeroMainPop page)
    {
        itemAwakeData = own;
        heroObj = HeroGameData.I.GetHeroById(own.mainHid);
        UIHeroNewUtils.SetHeroItemData(heroItemGa.Child("HeroItemNew"), heroObj);
        heroItemGa.OnClick(() => page.OnClickAwakeItemCallBack(this));
        UpdateMarks(choice);
    }

    internal void UpdateMarks(Choice choice)
    {
        if (heroObj == null) return;

        int mark = StarMark.Of(heroObj, itemAwakeData, choice);
        redIcon.Active = choice.mainHid == 0 && itemAwakeData is { canselect: true, canawake: true };
        heroItemGa.Child("mark1").Active = mark == StarMark.Rising;
        heroItemGa.Child("mark2").Active = mark == StarMark.Fits;
        heroItemGa.Child("mark3").Active = mark == StarMark.Given;
        heroItemGa.Child("mark4").Active = mark is StarMark.Useless or StarMark.Top;
        heroItemGa.Get<Text>("mark4/Text").Value = choice.mainHid == 0 && UIHeroMainPop.HasReachedTop(heroObj)
            ? LocalizationMgr.Get("Hero_Star_Max3")
            : "";
    }
}
