using Choice = Game.Data.HeroGameData.awakeData;

namespace UI;

/// <summary>The chosen fourth tab is the button that gives the star. The holder applies the answers; here they are only shown.</summary>
sealed class HeroStarUp(SceneObject root) : WindowPart<UIHeroMainPop>(root)
{
    const float BelowIcon = -28;

    [PopupField("Selected/icon")] SceneObject icon;
    [PopupField("Selected/Text")] Text label;

    /// <summary>Whom the preview was asked for, and who would be used up.</summary>
    Choice asked = new();

    /// <summary>Whether the player has opened no other window since he asked for the preview.</summary>
    Func<bool> isStillThere = () => true;

    /// <summary>
    /// Set while some of those whom the star takes aren't chosen yet. Until it is known who rises, the button is a mere tab.
    /// </summary>
    public string? ReasonAgainst
    {
        get
        {
            var chosen = Window.Stars.Chosen;
            bool isTab = !Window.IsOn(ShowTabIndex.TAB_4) || chosen.IsEmpty;
            bool isComplete = chosen.costArr.Count(id => id > 0) >= chosen.checkNum;
            return isTab || isComplete ? null : "Hero_Star_Insufficient";
        }
    }

    /// <summary>While no hero is chosen, the button is a tab with an icon.</summary>
    public void ShowFace(bool hasChoice)
    {
        icon.Active = !hasChoice;
        label.Value = LocalizationMgr.Get(hasChoice ? "level_Hero_Star_now" : "Hero_Star_Level_Up");
        label.RectTransform.AnchoredPosition = new(0, hasChoice ? 0 : BelowIcon);
    }

    public void HandleTab4BtnClick()
    {
        var chosen = Window.Stars.Chosen;
        if (chosen.IsEmpty) return;

        asked = chosen.Clone();
        isStillThere = MainTabs.Watch();
        MessageMgr.Send(new HeroStepsUpgradeReq { heroID = asked.mainHid, consumeID = [.. asked.costArr], preview = true });
    }

    protected override void OnShown() => MessageMgr.RegisterMsg<HeroStepsUpgradeAck>(this, OnHeroStarUpAck);

    void OnHeroStarUpAck(HeroStepsUpgradeAck answer)
    {
        if (answer is not { err: ErrCodeSuccess, hero: { } record }) return;

        if (!answer.preview)
            ShowNewStar(record, answer.revert);
        else if (IsStillWanted())
            ShowPreview(record);
    }

    void ShowPreview(cspb.HeroData record) => PopupManager.I.ShowPanel<UIHeroUpStarDetails>(new UIHeroUpStarDetailsData
    {
        virtualHeroData = new HeroData(record),
        mainHeroAwakeData = asked,
    });

    void ShowNewStar(cspb.HeroData record, List<TypIDVal> revert)
    {
        PopupManager.I.ClosePopup<UIHeroUpStarDetails>();
        PopupManager.I.ShowPanel<UIHeroUpStarSucc>(
            new UIHeroUpStarSuccData { servHeroData = record, callBack = () => TakeBackMaterials(revert, record.heroId) });
    }

    /// <summary>Whether the preview still fits: the player may have chosen others before it came, or gone on.</summary>
    bool IsStillWanted()
    {
        var now = Window.Stars.Chosen;
        bool isSameChoice = now.mainHid == asked.mainHid && now.costArr.SequenceEqual(asked.costArr);
        return isStillThere() && Window.IsOn(ShowTabIndex.TAB_4) && isSameChoice;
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

    /// <summary>
    /// Lets what has come back fly into the counters, which the page shows only for that. Equipment goes into the bag unseen.
    /// </summary>
    void FlyMaterials(List<TypIDVal> materials)
    {
        bool hasExperience = materials.Exists(part => part.typ == AssetType.Vm);
        bool hasStones = materials.Exists(IsStone);
        if (!hasExperience && !hasStones) return;

        Window.topResBar2.Show(experience: true, rebirthStones: true);
        Window.topResBar2.UpdateResBar();
        Window.FlyToBar(hasExperience, hasStones, HideBar);

        void HideBar()
        {
            if (Window.IsOn(ShowTabIndex.TAB_4)) Window.topResBar2.Show();
        }

        static bool IsStone(TypIDVal part) =>
            part.typ == Cfg.AssetType.Item && CH<CItem>.I(part.ID) is { Class: not "item_equip" };
    }
}
