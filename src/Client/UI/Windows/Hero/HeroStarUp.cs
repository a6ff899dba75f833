using Choice = Game.Data.HeroGameData.awakeData;

namespace UI;

/// <summary>The fourth tab, which turns into the button for buying the star once a hero is selected on its page. The answers are applied
/// elsewhere; this part only shows them.</summary>
sealed class HeroStarUp(SceneObject root) : WindowPart<UIHeroMainPop>(root)
{
    const float LabelOffsetY = -28;

    [PopupField("Selected/icon")] SceneObject icon;
    [PopupField("Selected/Text")] Text label;

    /// <summary>The selection for which the preview was requested.</summary>
    Choice asked = new();

    /// <summary>Returns false if the player has opened another window or tab since the preview was requested.</summary>
    Func<bool> isStillOnTop = () => true;

    /// <summary>
    /// Text key of the reason if some of the required heroes haven't been selected yet. Until a hero is selected for the star, the button
    /// is only a tab.
    /// </summary>
    public string? ReasonAgainst
    {
        get
        {
            var chosen = Window.Stars.Chosen;
            bool isTab = !Window.IsTabSelected(ShowTabIndex.TAB_4) || chosen.IsEmpty;
            bool isComplete = chosen.costArr.Count(id => id > 0) >= chosen.checkNum;
            return isTab || isComplete ? null : "Hero_Star_Insufficient";
        }
    }

    /// <summary>Without a selected hero, the button looks like a tab with an icon.</summary>
    public void ShowButtonState(bool hasChoice)
    {
        icon.Active = !hasChoice;
        label.Value = LocalizationMgr.Get(hasChoice ? "level_Hero_Star_now" : "Hero_Star_Level_Up");
        label.RectTransform.AnchoredPosition = new(0, hasChoice ? 0 : LabelOffsetY);
    }

    public void HandleTab4BtnClick()
    {
        var chosen = Window.Stars.Chosen;
        if (chosen.IsEmpty) return;

        asked = chosen.Clone();
        isStillOnTop = MainTabs.Watch();
        MessageMgr.Send(new HeroStepsUpgradeReq { heroID = asked.mainHid, consumeID = [.. asked.costArr], preview = true });
    }

    protected override void OnShown() => MessageMgr.RegisterMsg<HeroStepsUpgradeAck>(this, OnHeroStarUpAck);

    void OnHeroStarUpAck(HeroStepsUpgradeAck answer)
    {
        if (answer is not { err: ErrCodeSuccess, hero: { } record }) return;

        if (!answer.preview)
            ShowNewStar(record, answer.revert);
        else if (IsPreviewCurrent())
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
            new UIHeroUpStarSuccData { servHeroData = record, callBack = () => ReturnMaterials(revert, record.heroId) });
    }

    /// <summary>Whether the preview still matches the selection, and the player hasn't left the page.</summary>
    bool IsPreviewCurrent()
    {
        var now = Window.Stars.Chosen;
        bool isSameChoice = now.mainHid == asked.mainHid && now.costArr.SequenceEqual(asked.costArr);
        return isStillOnTop() && Window.IsTabSelected(ShowTabIndex.TAB_4) && isSameChoice;
    }

    void ReturnMaterials(List<TypIDVal> revert, long heroId)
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
    /// Animates the refunded materials, which fly to the counters. The page only shows the counters for this. Equipment goes to the bag
    /// without an animation.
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
            if (Window.IsTabSelected(ShowTabIndex.TAB_4)) Window.topResBar2.Show();
        }

        static bool IsStone(TypIDVal part) =>
            part.typ == Cfg.AssetType.Item && CH<CItem>.I(part.ID) is { Class: not "item_equip" };
    }
}
