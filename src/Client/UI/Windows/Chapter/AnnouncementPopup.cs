namespace UI;

/// <summary>Announcement with a single button. Closing it can trigger a guide.</summary>
public abstract class AnnouncementPopup(TriggerGuideEnum moment = TriggerGuideEnum.None) : HistoricPopup
{
    public override bool PopBackEnabled => true;

    protected override void OnHidden() => GuideConfig.DoTriigerGuide(moment, LevelGameData.I.CurrGameLevel);
}

/// <summary>Announces speed-ups.</summary>
[Popup("GameChapter/FTE_prop_unlock")]
public sealed class UIChapterAwardPopCard() : AnnouncementPopup(TriggerGuideEnum.OnCloseChapterAwardPopCard);

/// <summary>Shown after the last stage of the first era.</summary>
[Popup("GameChapter/FTE_era1_finish")]
public sealed class UIChapterEra1Finish() : AnnouncementPopup(TriggerGuideEnum.OnCloseChapterEra1Finish);
