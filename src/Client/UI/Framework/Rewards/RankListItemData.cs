namespace UI;

/// <summary>One row of the rankings of players and alliances: the part "ranking-row".</summary>
public sealed class RankListItemData(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Item/RankText")] Text _rankingText;
    [PopupField("Item/FlagAndName/Name/Text")] Text _nameText;
    [PopupField("Item/Head_q5")] SceneObject _headObj;
    [PopupField("Item/IconAllianceSymbol_q5")] SceneObject _allianceFlagObj;
    [PopupField("Item/Power")] SceneObject _powerTextObj;
    [PopupField("Item/Power/BG/PowerText")] Text _powerText;
    [PopupField("Item/Level")] SceneObject _levelTextObj;
    [PopupField("Item/Level/BG/LevelText")] Text _levelText;
    [PopupField("Item/Level/BG/LevelText/PointIcon")] SceneObject _pointIcon;
    [PopupField("Item/Level/BG/LevelText/Icon")] SceneObject _levelIcon;

    public void SetRanking(string rankText) => _rankingText.Value = rankText;

    public void ShowHeadOrFlag(bool isShowHead, bool isShowFlag) => (_headObj.Active, _allianceFlagObj.Active) = (isShowHead, isShowFlag);

    /// <summary>Says what the number beside the name counts.</summary>
    public void SetIcon(RankType rankType)
    {
        _pointIcon.Active = rankType == RankType.RankTypeUnionWarPoint;
        _levelIcon.Active = rankType is RankType.RankTypeUnionStage or RankType.RankTypeStage;
    }

    public void SetData(string NameText, bool isShowPowerObj, bool isShowLevelObj, string powerText = "", string levelText = "")
    {
        (_nameText.Value, _powerText.Value, _levelText.Value) = (NameText, powerText, levelText);
        (_powerTextObj.Active, _levelTextObj.Active) = (isShowPowerObj, isShowLevelObj);
    }

    protected override void OnInit() => _pointIcon.Active = _levelIcon.Active = false;
}
