using Guide;
using UI.Utils;

namespace UI;

// The chosen second tab is the level-up button. The holder applies the answers; here they are only shown.
public sealed partial class UIHeroMainPop
{
    /// <summary>What the button does for a hero. Each is a face of that name.</summary>
    enum Step { Upgrade, Reborn, LevelMax, Symbiont, SymbiontRemove, InAltar }

    const float LVUP_CDTIME = .2f;
    const int AltarLeaders = 5;

    [PopupField("Root/MenuRoot/Menu/Btn2/Selected")] Image tab2BtnImg;
    [PopupField("Root/Page2/effect")] SceneObject levelUpEffect;

    bool isLongPressLvUp, waitLvUpAckLock;
    float lvUpCdTime;

    static bool IsAltarOpen => MenuOepnUtils.CheckFuncOpenState(Game.Data.HeroGameData.AltarKey);

    static bool IsRebirthAsked =>
        PopupManager.I.FindPopup<UIHeroRebornSkillLvUp>() != null || PopupManager.I.FindPopup<UIHeroRebornDetails>() != null;

    static Step StepOf(HeroData hero) => hero switch
    {
        { IsSymbiont: true, SymbiontMajor: < 1 } => Step.Symbiont,
        { IsSymbiont: true } => Step.SymbiontRemove,
        _ when hero.isInAltar() => Step.InAltar,
        _ when hero.IsLevelMax() => Step.LevelMax,
        _ => hero.IsCanReborn() ? Step.Reborn : Step.Upgrade,
    };

    static CValTypId_isi? CostOf(HeroData hero) => CH<CR8HeroLv>.I(hero.Level)?.UpGradeCost.FirstOrDefault();

    static bool CanPay(HeroData hero) =>
        CostOf(hero) is not { } cost || PlayerAssetsMgr.I.GetAssetCountByTypID(cost.Typ, cost.Id) >= cost.Val;

    static void ShowRebirthPreview(cspb.HeroData record)
    {
        if (IsRebirthAsked || Heroes.GetHeroById(record.heroId) is not { HeroCfg: { } row } owned) return;
        if (!owned.IsCanReborn())
        {
            D.Error($"LEVELUP ERROR , IsCanReborn false , lv = {record.level}");
            return;
        }

        var reborn = new HeroData(record);
        if (HeroSkill.AllOf(row).Any(skill => skill.LevelAt(owned.Level) < skill.LevelAt(reborn.Level)))
            PopupManager.I.ShowPanel<UIHeroRebornSkillLvUp>(new UIHeroRebornSkillLvUpData { virtualHeroData = reborn });
        else
            PopupManager.I.ShowPanel<UIHeroRebornDetails>(new UIHeroRebornDetailsData { virtualHeroData = reborn });
    }

    void LoadLevelUp()
    {
        var button = ButtonOf(ShowTabIndex.TAB_2);
        button.Get<Text>("Selected/SymbiontRemove/Img/NumText").Value = $"{MetaConfig.Hero_Symbiosis_Moveout_Diamond}";
        button.AddListener(EventTriggerType.LongPressBegin, (_, _) => OnLongPressBeginTab2Btn());
        button.AddListener(EventTriggerType.LongPressInProgress, (_, _) => OnLongPressInProgress2Btn());
        button.AddListener(EventTriggerType.LongPressEnd, (_, _) => isLongPressLvUp = false);
        button.AddListener(EventTriggerType.LongPressInterupt, (_, _) => isLongPressLvUp = false);
        button.Get<EventTriggerListener>().LongPressEndTime = float.PositiveInfinity;
    }

    void SetBtns(HeroData hero)
    {
        var (faces, step) = (tab2BtnImg.SceneObject, StepOf(hero));
        foreach (var face in Enum.GetValues<Step>()) faces.Child($"{face}").Active = face == step;
        Theme.Recolor(tab2BtnImg, step is Step.InAltar or Step.LevelMax ? "grey" : "gold");
        faces.Child("redPoint").Active = hero.CheckShowGreenLvUpArrow();

        var price = faces.Get<Text>("Upgrade/Coin");
        price.Value = UIStringUtils.ExchangeValue(CostOf(hero)?.Val ?? 0);
        price.Color = Theme.Color(CanPay(hero) ? "ink" : "bad");
    }

    void HandleTab2BtnClick()
    {
        if (GetCurHeroData() is not { } hero) return;

        switch (StepOf(hero))
        {
            case Step.Symbiont:
                PopupManager.I.ShowPanel<UIHeroSymbiontMain>(new UIHeroSymbiontMainData { heroUniqueId = hero.HeroId });
                break;
            case Step.SymbiontRemove:
                PopupManager.I.ShowPanel<UIHeroSymbiontMainRemove>(new UIHeroSymbiontMainRemoveData { heroUniqueId = hero.HeroId });
                break;
            case Step.InAltar: FloatTips.FloatKey("Altar_Cant_Levelup_Tips"); break;
            case Step.LevelMax: ExplainTopLevel(hero); break;
            case Step.Reborn when !waitLvUpAckLock && !IsRebirthAsked: AskForLevel(hero, preview: true); break;
            case Step.Upgrade when !waitLvUpAckLock: BuyLevel(hero); break;
        }
    }

    void ExplainTopLevel(HeroData hero)
    {
        bool altarGoesOn = Heroes.AlterData.secondType && IsAltarOpen && hero.MaxStarLv >= CH<CR8HeroEvolution>.RawList().Count;
        if (hero.HeroCfg?.StarRating < hero.MaxStarLv)
            Offer("Hero_Level_Starmax", ShowTabIndex.TAB_4);
        else if (altarGoesOn)
            Offer("Hero_LevelMax_Tips2", ShowTabIndex.TAB_1);
        else
            FloatTips.FloatKey("Hero_Level_Finmax");

        void Offer(string key, ShowTabIndex tab) => UIMsgBox.Push(
            EMsgBoxType.two_nc, LocalizationMgr.Get("Hero_High_Quality_Title"), LocalizationMgr.Get(key),
            new(LocalizationMgr.Get("MENU_cancel_cap")), new(LocalizationMgr.Get("Searching_Gather_Text_4"), () => GoOn(tab)),
            ButtonColorGroup.BlueGlod);

        void GoOn(ShowTabIndex tab)
        {
            GoToTab(tab);
            if (tab == ShowTabIndex.TAB_4) SetUpStarMainHeroChoose(hero);
        }
    }

    void BuyLevel(HeroData hero)
    {
        if (CanPay(hero))
        {
            AskForLevel(hero, preview: false);
            return;
        }

        isLongPressLvUp = false;
        HeroSupply.OnGoHerpExpAccess();
    }

    void AskForLevel(HeroData hero, bool preview)
    {
        waitLvUpAckLock = true;
        MessageMgr.Send(new HeroLvlUpReq { heroID = hero.HeroId, preview = preview, upLv = hero.Level + 1 });
    }

    void OnLongPressBeginTab2Btn() => isLongPressLvUp = !waitLvUpAckLock && curTabIndex == ShowTabIndex.TAB_2;

    void OnLongPressInProgress2Btn()
    {
        if (!isLongPressLvUp || waitLvUpAckLock || Clock.Time <= lvUpCdTime) return;

        lvUpCdTime = Clock.Time + LVUP_CDTIME;
        if (GetCurHeroData() is { } hero && StepOf(hero) == Step.Upgrade)
            BuyLevel(hero);
        else
            isLongPressLvUp = false;
    }

    void OnHeroLevelUpAck(HeroLvlUpAck answer)
    {
        waitLvUpAckLock = false;
        if (!IsShow || answer is not { errCode: ErrCode.ErrCodeSuccess, hero: { } record }) return;

        if (answer.preview)
        {
            ShowRebirthPreview(record);
        }
        else if (Heroes.GetHeroById(record.heroId)?.Before?.IsCanReborn() == true)
        {
            PopupManager.I.ClosePopup<UIHeroRebornSkillLvUp>();
            PopupManager.I.ClosePopup<UIHeroRebornDetails>();
            PopupManager.I.ShowPanel<UIHeroRebornSucc>(new UIHeroRebornSuccData { servHeroData = record });
        }
        else
        {
            EventMgr.FireEvent(TEventType.HeroLevelUpComplete, record.heroId);
        }
    }

    void OnHeroLevelUpComplete()
    {
        Burst(levelUpEffect);
        GameAudio.PlayAudioInQ5R8(AudioConst.SOUND_SCENE_SUCCESS);
        UpdatePage2(isRollingNum: true, playHeroVoice: false);

        int finished = Heroes.GetLvTop5HeroIdList().Take(AltarLeaders).Select(Heroes.GetHeroById)
            .Count(leader => leader?.HeroCfg?.StarRating == TableSet.TopStarRating && leader.IsLevelMax());
        if (finished == AltarLeaders && IsAltarOpen && !Heroes.AlterData.secondType)
            GuideConfig.DoTriigerGuide(TriggerGuideEnum.UnlockHeroAltarSecondStage, 0);
    }
}
