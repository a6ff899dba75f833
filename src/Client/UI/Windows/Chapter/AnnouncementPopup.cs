namespace UI;

/// <summary>News after a won stage, with one button. A guide may go on where it ends.</summary>
public abstract class AnnouncementPopup(TriggerGuideEnum moment = TriggerGuideEnum.None) : HistoricPopup
{
    public override bool PopBackEnabled => true;

    protected override void OnHidden() => GuideConfig.DoTriigerGuide(moment, LevelGameData.I.CurrGameLevel);
}

/// <summary>Tells of a new kind of item.</summary>
[Popup("GameChapter/FTE_prop_unlock")]
public sealed class UIChapterAwardPopCard() : AnnouncementPopup(TriggerGuideEnum.OnCloseChapterAwardPopCard);

/// <summary>Tells that the first era ends, once its last stage has been won.</summary>
[Popup("GameChapter/FTE_era1_finish")]
public sealed class UIChapterEra1Finish() : AnnouncementPopup(TriggerGuideEnum.OnCloseChapterEra1Finish);
