namespace UI;

/// <summary>Preview of a stage's rewards, with a button that leads into battle.</summary>
public abstract class AwardPreviewPopup : HistoricPopup
{
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.PopUp;
    public override bool PopBackEnabled => true;

    protected CLevel Level => ((UIChapterAwardData)Data!).levelCfg;

    protected override void OnLoad() => sceneObject.Child("Root/Train").OnClick(GoToBattle);

    protected override void OnPreShown() =>
        sceneObject.Get<Text>("Root/lab_1").Value = LocalizationMgr.Format("Chapter_prize_of_stage", Level.Id);

    protected override void OnHidden() => (Data as UIChapterAwardData)?.CallBack();

    void GoToBattle()
    {
        Close();
        EventMgr.FireEvent(TEventType.FightBtnClick);
    }
}
