namespace UI;

/// <summary>Animates the city unlocked by a stage, which bursts into tasks that fly to the guide hero. Closes automatically.</summary>
[Popup("GameChapter/ui_city_show")]
public sealed class UIChapterCityShow : HistoricPopup
{
    [PopupField("Root/Icon")] SceneObject city;
    [PopupField("Root/UI_xinshouyindao_jiesuo")] SceneObject burst;
    [PopupField("Root/UI_renwu")] SceneObject tasks;
    [PopupField("Root/FlyEnd")] SceneObject flyEnd;

    Tween? tweenSeq;

    public override PopupOverlayType OverlayType => PopupOverlayType.None;

    protected override void OnShown()
    {
        EventMgr.FireEvent(TEventType.ShowGameChapterGuideHero);
        EventMgr.FireEvent(TEventType.HideMainUIChapterTaskNode);
        ShowOnly(city);
        tasks.Transform.LocalPosition = default;
        tweenSeq?.Kill();
        tweenSeq = Tween.Chain(
            Tween.Pause(.3f).OnEnd(() => ShowOnly(burst)),
            Tween.Pause(1).OnEnd(() => ShowOnly(tasks)),
            Tween.Pause(.3f),
            Tween.MoveLocal(tasks.Transform, flyEnd.Transform.LocalPosition, .6f),
            Tween.Pause(.1f).OnEnd(Hide));
    }

    protected override void OnHidden()
    {
        tweenSeq?.Kill();
        GuideConfig.DoTriigerGuide(TriggerGuideEnum.Unlock, LevelGameData.I.CurrGameLevel - 1);
    }

    void ShowOnly(SceneObject node)
    {
        city.Active = node == city;
        burst.Active = node == burst;
        tasks.Active = node == tasks;
    }
}
