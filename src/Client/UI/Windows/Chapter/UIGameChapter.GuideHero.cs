namespace UI;

// The hero at the roadside who gives out the tasks of the first era.
public sealed partial class UIGameChapter
{
    const string GuideHero = "GuideHeroNode";
    const string GuideFlag = GuideHero + "/SkeletalTouchArea/HeroFlag";

    /// <summary>Whether the first era has just ended, and the tasks are about to move from the guide hero to the main screen.</summary>
    bool shouldHandOver;

    /// <param name="force">Whether to show the hero even after the first era.</param>
    void SetGuideHero(bool force)
    {
        if (Find(GuideHero).Alive is not { } group) return;

        var era = TaskGameData.I.EraTaskData;
        bool isInOffice = era != null && (force || era.curID == 0);
        var figure = isInOffice ? HeroFigure.Show(group.Child("SkeletalHeroNode"), CH<CR8Hero>.I(MetaConfig.Hero_show)) : null;
        group.Active = figure != null;
        if (!group.Active) return;

        // Attract the attention of new players, and again when all of the era's tasks are finished.
        Node(GuideFlag).Active = !MenuOepnUtils.IsPassFirstGameLevel || UIChapterTask.AreAllFinished;
        group.Child("SkeletalTouchArea").OnClick(OnClickGuideHero);
    }

    void OnClickGuideHero()
    {
        GameAudio.PlayAudio(AudioID.UIGeneric);
        Node(GuideFlag).Active = false;
        PopupManager.I.ShowLayer<UIChapterTask>();
    }

    [PopupEvent(TEventType.EraTaskAck)]
    void OnTasksChanged() => SetGuideHero(force: false);

    [PopupEvent(TEventType.ShowGameChapterGuideHero)]
    void ShowGuideHero() => SetGuideHero(force: true);

    [PopupEvent(TEventType.HideGameChapterGuideHero)]
    void HideGuideHero() => Find(GuideHero).Alive?.Active = false;

    [PopupEvent(TEventType.EraLevelUpAck)]
    void OnEraLevelUpAck()
    {
        shouldHandOver = TaskGameData.I.EraTaskData is { curID: 1 };
        SetHookBox();
    }

    /// <summary>Called every second. After the first era, animates the tasks leaving the guide hero once no popup is open.</summary>
    void HandOverTasks()
    {
        if (!shouldHandOver || PopupManager.I.AnyPopup || Find(GuideHero) == null) return;

        shouldHandOver = false;
        EventMgr.FireEvent(TEventType.OnPlayChapterTaskUnlockEffect);
    }

    [PopupEvent(TEventType.OnPlayChapterTaskUnlockEffect)]
    void OnPlayChapterTaskUnlockEffect()
    {
        ShowGuideHero();
        EventMgr.FireEvent(TEventType.HideMainUIChapterTaskNode);
        PopupManager.I.ShowLayer<UIChapterTask>(new UIChapterTaskData { isPlayChapterTaskUnlockEffect = true });
    }
}
