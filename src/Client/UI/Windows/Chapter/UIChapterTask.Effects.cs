using Dizi;

namespace UI;

// The two animations: the window burning away before a battle of the first stage, and the tasks flying to the main screen.
public sealed partial class UIChapterTask
{
    const float AgreeSeconds = .5f, LoadSeconds = .8f, BurnSeconds = 2;
    const float FlySeconds = .5f;

    /// <summary>Distance the flames travel past the top edge, so that they end up completely out of sight.</summary>
    const float FlameHeight = 260;

    [PopupField("mask")] SceneObject blocker;
    [PopupField("UI_mask_01")] SceneObject sheet;
    [PopupField("UI_mask_01/Picture")] RawImage sheetPicture;
    [PopupField("UI_mask_Fire")] SceneObject fire;
    [PopupField("UI_renwu")] SceneObject taskIcon;
    [PopupField("UI_meilinliuguang")] SceneObject glow;
    [PopupField("FlyStart")] SceneObject flyStart;
    [PopupField("FlyEnd")] SceneObject flyEnd;

    Tween? tweenSeq;

    void Play(params ReadOnlySpan<Tween> steps)
    {
        tweenSeq?.Kill();
        tweenSeq = Tween.Chain(steps);
    }

    void HideEffects()
    {
        foreach (var effect in (SceneObject[])[glow, taskIcon, fire, sheet, blocker]) effect.Active = false;
    }

    void StopEffects()
    {
        tweenSeq?.Kill();
        HideEffects();
        (sheetPicture.Texture as RenderTexture).Alive?.Return();
        sheetPicture.Texture = null;
    }

    void OnClickGoBattleBtn()
    {
        isLock = true;
        battleButton.Active = false;
        goButton.Active = false;
        agreeIcon.Active = true;
        Play(Tween.Pause(AgreeSeconds).OnEnd(DoUIDisappear));
    }

    void DoUIDisappear() =>
        Game.Config.GameInstance.UICamera!.SceneObject.Get<ScreenBlurEffect>()
            .EnableBlurRender(BlurType.ScreenShotOriginal, null, BurnAway);

    /// <summary>Burns a screenshot from the bottom up, while the battle is set up behind it.</summary>
    void BurnAway(RenderTexture screenshot)
    {
        if (!isLock)
        {
            screenshot.Return();
            return;
        }

        sheetPicture.Texture = screenshot;
        sheetPicture.SceneObject.RectTransform.Size = Screen.Units;
        body.Active = false;
        blocker.Active = true;
        sheet.Active = true;
        Burn(0);
        Play(Tween.Pause(LoadSeconds).OnEnd(StartFire), Tween.Run(sheet, BurnSeconds, Burn).Ease(Ease.InSine).OnEnd(Hide));
        EventMgr.FireEvent(TEventType.FightBtnClick);
        AudioMgr.Instance.Alive?.Stop(GameAudioID.music_bg_main);
    }

    void StartFire()
    {
        fire.Active = true;
        AudioMgr.Instance.Alive?.PlaySound(GameAudioID.battle_blaze);
    }

    void Burn(float part)
    {
        var screen = Screen.Units;
        float left = screen.Y - part * (screen.Y + FlameHeight);
        sheet.RectTransform.Size = screen with { Y = Math.Max(0, left) };
        fire.RectTransform.AnchoredPosition = new(0, -left);
    }

    void DoFly()
    {
        var from = flyStart.Transform.LocalPosition;
        var to = FindDestination();
        body.Active = false;
        glow.Active = true;
        Move(0);
        EventMgr.FireEvent(TEventType.ShowGameChapterGuideHero);
        EventMgr.FireEvent(TEventType.HideMainUIChapterTaskNode);
        Play(Tween.Pause(FlySeconds).OnEnd(StartFlight), Tween.Run(taskIcon, FlySeconds, Move).OnEnd(HideEffects),
            Tween.Pause(.1f).OnEnd(FinishFlight));

        void Move(float part)
        {
            var place = Vector3.Lerp(from, to, part);
            taskIcon.Transform.LocalPosition = place;
            glow.Transform.LocalPosition = place;
        }
    }

    /// <summary>Target for the flying tasks: the main screen's task strip.</summary>
    Vector3 FindDestination()
    {
        if (!Screen.IsWide || UIMainPopup.I is not { } main) return flyEnd.Transform.LocalPosition;

        var strip = main.ChapterTask.rootObj.Transform;
        var camera = Game.Config.GameInstance.UICamera!;
        var place = camera.WorldToScreen(strip.Position);
        return rectTransform.ScreenToLocal(place.XY, camera, out var local) ? new(local, 0) : default;
    }

    void StartFlight()
    {
        EventMgr.FireEvent(TEventType.HideGameChapterGuideHero);
        taskIcon.Active = true;
        blocker.Active = true;
    }

    void FinishFlight()
    {
        EventMgr.FireEvent(TEventType.ShowMainUIChapterTaskNode);
        Close();
    }
}
