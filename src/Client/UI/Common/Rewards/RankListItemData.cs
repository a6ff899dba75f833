namespace UI;

/// <summary>A row in the rankings of players and alliances, made from the template part "ranking-row".</summary>
public sealed class RankListItemData(SceneObject root) : UIWidgetBase(root)
{
    const int MaxShownRank = 1000;

    [PopupField("BG")] Image paper;
    [PopupField("Item/RankText")] Text rankingText;
    [PopupField("Item/FlagAndName/Name/Text")] Text nameText;
    [PopupField("Item/FlagAndName/Flag/Icon")] Image nation;
    [PopupField("Item/Head_q5")] SceneObject headObj;
    [PopupField("Item/IconAllianceSymbol_q5")] SceneObject allianceFlagObj;
    [PopupField("Item/Power")] SceneObject powerTextObj;
    [PopupField("Item/Power/BG/PowerText")] Text powerLabel;
    [PopupField("Item/Level")] SceneObject levelTextObj;
    [PopupField("Item/Level/BG/LevelText")] Text levelLabel;
    [PopupField("Item/Level/BG/LevelText/PointIcon")] SceneObject pointIcon;
    [PopupField("Item/Level/BG/LevelText/Icon")] SceneObject levelIcon;

    RankHolderView face = null!;
    RankItem? shown;
    string paperColor = "cream";

    /// <summary>Fills the whole row.</summary>
    public void Show(RankItem rank, RankType type)
    {
        shown = rank;
        SetRanking(rank.place > MaxShownRank ? $"{MaxShownRank}+" : $"{rank.place}");
        face.Show(rank, type);
    }

    /// <summary>Shows the rank of the player or of their alliance.</summary>
    /// <param name="rank">Null if there is none, for example without an alliance. The row then shows the player.</param>
    public void ShowOwn(RankItem? rank, RankType type)
    {
        Show(rank ?? new RankItem(), type);
        UIHelper.ClearTextFlow(nameText);
        if (rank == null)
        {
            SetRanking("-");
            SetData(UIHelper.PlainName(LPlayer.I.PlayerName), isShowPowerObj: false, isShowLevelObj: false);
            ShowHeadOrFlag(isShowHead: true, isShowFlag: false);
        }

        // The player's own portrait must change as soon as they choose another one.
        if (headObj.Active) headObj.GetOrAdd<SelfHeadIconCompent>().SelfIconWidget.RefreshData();
    }

    /// <summary>Sets the colour of the row. Gold marks the player or their alliance.</summary>
    public void SetColor(string color)
    {
        if (color != paperColor) Theme.Recolor(paper, color);
        paperColor = color;
    }

    /// <summary>Sets what a click does, both on the portrait and on the rest of the row.</summary>
    public void OnClick(Action<RankItem?> handle)
    {
        headObj.OnClick(() => handle(shown));
        paper.SceneObject.OnClick(() =>
        {
            GameAudio.PlayAudio(AudioID.UIGeneric);
            handle(shown);
        });
    }

    public void SetRanking(string rankText) => rankingText.Value = rankText;

    public void ShowHeadOrFlag(bool isShowHead, bool isShowFlag)
    {
        headObj.Active = isShowHead;
        allianceFlagObj.Active = isShowFlag;
    }

    /// <summary>Shows what the number next to the name counts.</summary>
    public void SetIcon(RankType rankType)
    {
        pointIcon.Active = rankType == RankTypeUnionWarPoint;
        levelIcon.Active = rankType is RankTypeUnionStage or RankTypeStage;
    }

    public void SetData(string NameText, bool isShowPowerObj, bool isShowLevelObj, string powerText = "", string levelText = "")
    {
        nameText.Value = NameText;
        powerLabel.Value = powerText;
        levelLabel.Value = levelText;
        powerTextObj.Active = isShowPowerObj;
        levelTextObj.Active = isShowLevelObj;
    }

    protected override void OnInit()
    {
        pointIcon.Active = false;
        levelIcon.Active = false;
        face = new RankHolderView(headObj, allianceFlagObj, nameText, nation, powerTextObj, levelTextObj);
    }
}
