namespace UI;

[Later("Chapter")]
public sealed class UIChapterAwardData : PopupData
{
    public CLevel? levelCfg;
}

[Later("Chapter")]
public sealed class UIChapterCityShow : HistoricPopup;

[Later("Chapter")]
public sealed class UIChapterHeroShow : HistoricPopup;

[Later("Chapter")]
public sealed class UIChapterAwardPopCard : HistoricPopup;

[Later("Chapter")]
public sealed class UIChapterEra1Finish : HistoricPopup;
