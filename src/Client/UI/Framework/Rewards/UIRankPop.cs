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

    /// <summary>Stands in place of an empty list.</summary>
    public string noneStr = "";

    public List<RankItemPopData> rankDatas = [];
}

/// <summary>A ranking of alliances.</summary>
[Popup("Public/UICommonRankPop")]
public sealed class UIRankPop : TitledListPopup
{
    [PopupField("Root/NoneText")] SceneObject none;

    protected override void OnOpenStart()
    {
        var data = Data as UIRankPopData ?? new();
        none.Active = data.rankDatas.Count == 0;
        none.Get<Text>("Text").Value = data.noneStr;
        Show(data.title, data.rankDatas.Count, (row, index) => new RankItemWidget(row).SetData(data.rankDatas[index]));
    }
}

public sealed class RankItemWidget(SceneObject? root) : UIWidgetBase(root)
{
    [PopupField("IconAllianceSymbol_q5")] SceneObject allianceIconObj;
    [PopupField("Name")] Text nameText;
    [PopupField("Count")] Text scoreText;

    /// <summary>A row that is no alliance shows only its place.</summary>
    public void SetData(RankItemPopData? data)
    {
        if (data == null) return;

        bool isAlliance = allianceIconObj.Active = data.type == RankPopTypeEnum.Alliance;
        new RankIconWidget(GetChild("Rank")).SetData(data.rank);
        nameText.Value = isAlliance ? Formula.GetUnionFullName(data.allianceNickName, data.allianceName) : "";
        scoreText.Value = isAlliance ? data.score : "";
        if (isAlliance) UIHelper.SetAllianceFlag(allianceIconObj, data.unionFlagInfo);
    }
}
