namespace UI;

/// <summary>One row of the rankings of players and alliances: the part "ranking-row".</summary>
public sealed class RankListItemData(SceneObject root) : UIWidgetBase(root)
{
    const int LastShownPlace = 1000;

    [PopupField("BG")] Image paper;
    [PopupField("Item/RankText")] Text _rankingText;
    [PopupField("Item/FlagAndName/Name/Text")] Text _nameText;
    [PopupField("Item/FlagAndName/Flag/Icon")] Image nation;
    [PopupField("Item/Head_q5")] SceneObject _headObj;
    [PopupField("Item/IconAllianceSymbol_q5")] SceneObject _allianceFlagObj;
    [PopupField("Item/Power")] SceneObject _powerTextObj;
    [PopupField("Item/Power/BG/PowerText")] Text _powerText;
    [PopupField("Item/Level")] SceneObject _levelTextObj;
    [PopupField("Item/Level/BG/LevelText")] Text _levelText;
    [PopupField("Item/Level/BG/LevelText/PointIcon")] SceneObject _pointIcon;
    [PopupField("Item/Level/BG/LevelText/Icon")] SceneObject _levelIcon;

    RankFace face = null!;
    RankItem? shown;
    string paperColor = "cream";

    /// <summary>Fills the whole row.</summary>
    public void Show(RankItem rank, RankType type)
    {
        shown = rank;
        SetRanking(rank.place switch
        {
            0 => "-",
            > LastShownPlace => $"{LastShownPlace}+",
            _ => $"{rank.place}",
        });
        face.Show(rank, type);
    }

    /// <summary>Fills it with the player's own place, or that of his alliance.</summary>
    /// <param name="rank">Null: he has none yet.</param>
    public void ShowOwn(RankItem? rank, RankType type)
    {
        Show(rank ?? new RankItem(), type);
        UIHelper.ClearTextFlow(_nameText);
        if (rank == null)
        {
            _nameText.Value = UIHelper.PlainName(LPlayer.I.PlayerName);
            _allianceFlagObj.Active = false;
        }

        // It follows when the player chooses another one.
        if (_headObj.Active) _headObj.GetOrAdd<SelfHeadIconCompent>().SelfIconWidget.RefreshData();
    }

    /// <summary>Gold marks the player's own row.</summary>
    public void SetColor(string color)
    {
        if (color != paperColor) Theme.Recolor(paper, color);
        paperColor = color;
    }

    /// <summary>The head and the row do the same.</summary>
    public void OnClick(Action<RankItem?> handle)
    {
        _headObj.OnClick(() => handle(shown));
        paper.SceneObject.OnClick(() => handle(shown));
    }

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

    protected override void OnInit()
    {
        _pointIcon.Active = _levelIcon.Active = false;
        face = new RankFace(_headObj, _allianceFlagObj, _nameText, nation, _powerTextObj, _levelTextObj);
    }
}
