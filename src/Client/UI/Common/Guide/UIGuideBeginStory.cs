using Dizi;

namespace UI;

/// <summary>
/// The opening story, for players who haven't won the first stage. The back key skips it, and the game continues as if it had ended.
/// </summary>
public sealed class UIGuideBeginStory : UIBase
{
    const float MusicDelay = 1, SkipDelay = 2;

    [PopupField("centre_other/Skip_button")] SceneObject skipBtn;
    [PopupField("centre_other")] UIGuideBeginStory_AnimEvent script;

    Tween? tweenSeq;

    public override string assetPath => "Guide/FTE_Story";
    public override EUIResCacheTypeEnum UICahceType { get; set; } = EUIResCacheTypeEnum.IMMEDIATELY;
    public override bool HideIfPop => false;

    public override void Pop()
    {
        if (IsLoaded) OnClickSkipBtn();
    }

    protected override void OnLoad() => skipBtn.OnClick(OnClickSkipBtn);

    protected override void OnShown()
    {
        ResetSkipButton();
        tweenSeq = Tween.Chain(
            Tween.Pause(MusicDelay).OnEnd(StartMusic),
            Tween.Pause(SkipDelay).OnEnd(() => skipBtn.Alive?.Active = true));
    }

    protected override void OnHidden(bool isClearAll)
    {
        ResetSkipButton();
        SwitchMusic(from: GameAudioID.music_bg_stage, to: GameAudioID.music_bg_main);
    }

    void OnClickSkipBtn()
    {
        ResetSkipButton();
        script.OnAnimPlayEnd();
    }

    void ResetSkipButton()
    {
        tweenSeq?.Kill();
        skipBtn.Active = false;
    }

    static void StartMusic()
    {
        SwitchMusic(from: GameAudioID.music_bg_main, to: GameAudioID.music_bg_stage);
        GameAudio.PlayAudioInQ5R8(AudioID.CutSceneOpening);
    }

    static void SwitchMusic(int from, int to)
    {
        AudioManager.Instance.Alive?.StopAll();
        AudioMgr.Instance.Alive?.Stop(from);
        AudioMgr.Instance.Alive?.PlayBgm(to);
    }
}

/// <summary>Continues to the chapter screen when the story ends.</summary>
public sealed class UIGuideBeginStory_AnimEvent : Component
{
    bool isPlayed;

    /// <summary>Called by the clip when the next picture comes.</summary>
    public void TurnPage() => GameAudio.PlayAudioInQ5R8(AudioID.BattlePrepareTroopsThrow);

    /// <summary>Called when the story ends or is skipped. Only the first call counts.</summary>
    public void OnAnimPlayEnd()
    {
        if (isPlayed) return;

        isPlayed = true;
        RoutineMgr.StartRoutine(HandOver());
    }

    /// <summary>Pauses the story while the window is minimized, so that the player doesn't miss a page.</summary>
    protected override void OnUpdate() => SceneObject.Get<Animator>().Speed = App.IsInBackground ? 0 : 1;

    static IEnumerator HandOver()
    {
        UIGameChapter.I.SetObjectState();
        yield return Wait.Seconds(.2f);
        WndMgr.Hide<UIGuideBeginStory>();
        yield return null;
        GuideConfig.DoTriigerGuide(TriggerGuideEnum.FirstEnterGame, 0);
    }
}
