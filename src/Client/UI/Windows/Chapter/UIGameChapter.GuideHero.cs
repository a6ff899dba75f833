namespace UI;

// The hero by the roadside, who hands out the tasks of the first era.
public sealed partial class UIGameChapter
{
    const string GuideHero = "GuideHeroNode", GuideFlag = GuideHero + "/SkeletalTouchArea/HeroFlag";

    /// <summary>The first era has just ended, and with it her office: the strip over the main menu takes over the tasks.</summary>
    bool handsOver;

    /// <param name="force">Also after the first era.</param>
    void SetGuideHero(bool force)
    {
        if (Find(GuideHero).Alive is not { } group) return;

        var era = TaskGameData.I.EraTaskData;
        group.Active = era != null && (force || era.curID == 0)
            && HeroFigure.Show(group.Child("SkeletalHeroNode"), CH<CR8Hero>.I(MetaConfig.Hero_show)) != null;
        if (!group.Active) return;

        // She calls a new player, and again when the era is ready to end.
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
        handsOver = TaskGameData.I.EraTaskData is { curID: 1 };
        SetHookBox();
    }

    /// <summary>Waits until nothing covers the land.</summary>
    void HandOverTasks()
    {
        if (!handsOver || PopupManager.I.AnyPopup || Find(GuideHero) == null) return;

        handsOver = false;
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
