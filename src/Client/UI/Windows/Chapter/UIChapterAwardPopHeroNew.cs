namespace UI;

[Later("Chapter")]
public sealed class UIChapterAwardPopHeroNew : HistoricPopup;

[Later("Chapter")]
public sealed class UIChapterAwardPopHeroNewData : PopupData
{
    public int heroId;
    public string SkillDes = "", PosDes = "";
}
