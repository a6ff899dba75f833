namespace DeepUI;

public sealed class UIFlagPopData : UIData
{
    public string title = "", btnDesc = "";

    /// <summary>The rows of the grid. An empty cell is null.</summary>
    public List<FlagPopData?[]> flagData = [];

    /// <summary>Called with the id of the selected flag when the player confirms.</summary>
    public Action<int>? confirmCallBack;
}

/// <summary>A cell of the grid for choosing an alliance's language, with the flag that represents it.</summary>
public sealed class FlagPopData
{
    public CNationFlag? flagCfg;

    /// <summary>Whether the player has selected the cell.</summary>
    public bool isSelect;

    /// <summary>Whether the cell is the alliance's current language.</summary>
    public bool isOnw;
}

/// <summary>Lets the player pick one of many flags.</summary>
[Popup("Public/UiFlag")]
public sealed class UIFlagPop : BasePopup
{
    [PopupField("Root/Content/Title/TitleText")] Text titleText;
    [PopupField("Root/Content/Flag/ScrollView")] SkelnLoopListView loopListView;
    [PopupField("Root/Content/Buttom/OKBtn")] SceneObject btn;
    [PopupField("Root/Content/Buttom/OKBtn/UniformText")] UniformText btnText;

    UIFlagPopData panelData = new();
    FlagPopData? picked;

    public override bool PopBackEnabled => true;

    protected override void OnStart() => btn.OnClick(Confirm);

    protected override void OnOpenStart()
    {
        panelData = Data as UIFlagPopData ?? new();
        picked = null;
        titleText.Value = panelData.title;
        btnText.Text = panelData.btnDesc;
        loopListView.SetRows(panelData.flagData.Count, CellsOf, FillRow);
    }

    protected override void OnShowStart()
    {
        if (IsDirty) OnOpenStart();
    }

    FlagCell[] CellsOf(SceneObject row) => [.. row.Children.Select(cell => new FlagCell(cell, Select))];

    void FillRow(FlagCell[] cells, int index)
    {
        foreach (var (place, cell) in cells.Index())
            cell.SetData(panelData.flagData[index].ElementAtOrDefault(place));
    }

    void Select(FlagPopData chosen)
    {
        picked = chosen;
        foreach (var flag in panelData.flagData.SelectMany(row => row)) flag?.isSelect = flag == chosen;
        loopListView.RefreshAllShownItem();
    }

    void Confirm()
    {
        var chosen = picked;
        var confirmed = panelData.confirmCallBack;
        Close();
        if (chosen?.flagCfg != null) confirmed?.Invoke(chosen.flagCfg.Id);
    }

    sealed class FlagCell(SceneObject root, Action<FlagPopData> onChosen) : UIWidgetBase(root)
    {
        [PopupField("Flag")] Image picture;
        [PopupField("HighLight")] SceneObject highlight;
        [PopupField("Check")] SceneObject check;

        public void SetData(FlagPopData? flag)
        {
            rootObj.Active = flag?.flagCfg != null;
            if (flag?.flagCfg == null) return;

            UIHelper.SetImage(picture, flag.flagCfg.DisplayKey, "Flag");
            highlight.Active = flag.isSelect;
            check.Active = flag.isOnw;
            rootObj.OnClick(() => onChosen(flag));
        }
    }
}
