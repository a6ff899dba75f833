namespace DeepUI;

public enum RankPopTypeEnum { None, Person, Alliance }

public sealed class RankItemPopData
{
    public int rank;
    public RankPopTypeEnum type;
    public long unionId;
    public UnionFlagInfo unionFlagInfo = new();
    public string allianceNickName = "", allianceName = "", score = "";
}

public sealed class UIRankPopData : PopupData
{
    public string title = "";

    /// <summary>Shown instead of an empty list.</summary>
    public string noneStr = "";

    public List<RankItemPopData> rankDatas = [];
}

/// <summary>A ranking of alliances.</summary>
[Popup("Public/UICommonRankPop")]
public sealed class UIRankPop : TitledListPopup
{
    [PopupField("Root/NoneText")] SceneObject none;
    [PopupField("Root/NoneText/Text")] Text noneText;

    protected override void Fill()
    {
        var data = Data as UIRankPopData ?? new();
        none.Active = data.rankDatas.Count == 0;
        noneText.Value = data.noneStr;
        Show(data.title, data.rankDatas.Count, root => new RankItemWidget(root), (row, i) => row.SetData(data.rankDatas[i]));
    }
}

public sealed class RankItemWidget(SceneObject? root) : UIWidgetBase(root)
{
    [PopupField("IconAllianceSymbol_q5")] SceneObject allianceIconObj;
    [PopupField("Name")] Text nameText;
    [PopupField("Count")] Text scoreText;
    [PopupField("Rank")] RankIconWidget rankIconWidget;

    /// <summary>If the row isn't an alliance, it only shows its rank.</summary>
    public void SetData(RankItemPopData? data)
    {
        if (data == null) return;

        bool isAlliance = data.type == RankPopTypeEnum.Alliance;
        allianceIconObj.Active = isAlliance;
        rankIconWidget.SetData(data.rank);
        nameText.Value = isAlliance ? Formula.GetUnionFullName(data.allianceNickName, data.allianceName) : "";
        scoreText.Value = isAlliance ? data.score : "";
        if (isAlliance) UIHelper.SetAllianceFlag(allianceIconObj, data.unionFlagInfo);
    }
}
