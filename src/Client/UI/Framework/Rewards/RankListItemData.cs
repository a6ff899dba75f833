namespace UI;

/// <summary>One row of the rankings of players and alliances.</summary>
public sealed class RankListItemData
{
    const string Power = "Item/Power", Level = "Item/Level", LevelText = Level + "/BG/LevelText";

    public RankListItemData(SceneObject root)
    {
        rootObj = root;
        ShowIcons(points: false, level: false);
    }

    public SceneObject rootObj { get; }

    public void SetRanking(string rankText) => UIHelper.SetText(rootObj, "Item/RankText", rankText);

    public void ShowHeadOrFlag(bool isShowHead, bool isShowFlag)
    {
        Show("Item/Head_q5", isShowHead);
        Show("Item/IconAllianceSymbol_q5", isShowFlag);
    }

    public void SetIcon(RankType rankType) =>
        ShowIcons(rankType == RankType.RankTypeUnionWarPoint, rankType is RankType.RankTypeUnionStage or RankType.RankTypeStage);

    public void SetData(string NameText, bool isShowPowerObj, bool isShowLevelObj, string powerText = "", string levelText = "")
    {
        UIHelper.SetText(rootObj, "Item/FlagAndName/Name/Text", NameText);
        UIHelper.SetText(rootObj, Power + "/BG/PowerText", powerText);
        UIHelper.SetText(rootObj, LevelText, levelText);
        Show(Power, isShowPowerObj);
        Show(Level, isShowLevelObj);
    }

    void ShowIcons(bool points, bool level)
    {
        Show(LevelText + "/PointIcon", points);
        Show(LevelText + "/Icon", level);
    }

    void Show(string path, bool shown) => rootObj.FindChild(path)?.Active = shown;
}
