namespace DeepUI;

public sealed class UIFlagPopData : UIData
{
    public string title = "", btnDesc = "";

    /// <summary>The rows; an empty place is null.</summary>
    public List<FlagPopData?[]> flagData = [];

    /// <summary>Hears the id of the flag, when the player has picked one and confirms.</summary>
    public Action<int>? confirmCallBack;
}

/// <summary>Lets the player pick one of many flags.</summary>
[Popup("Public/UiFlag")]
public sealed class UIFlagPop : BasePopup
{
    [PopupField("Root/Content/Title/TitleText")] Text titleText;
    [PopupField("Root/Content/Title/CloseBtn")] SceneObject closeBtn;
    [PopupField("Root/Content/Flag/ScrollView")] SkelnLoopListView loopListView;
    [PopupField("Root/Content/Buttom/OKBtn")] SceneObject btn;

    UIFlagPopData panelData = new();
    FlagPopData? last;

    public override bool PopBackEnabled => true;

    protected override void OnStart()
    {
        BindClickListener(closeBtn, () => Close());
        BindClickListener(btn, Confirm);
    }

    protected override void OnOpenStart()
    {
        (panelData, last) = (Data as UIFlagPopData ?? new(), null);
        titleText.Value = panelData.title;
        UIHelper.SetButtonText(btn, panelData.btnDesc);
        loopListView.SetRows(panelData.flagData.Count, FillRow);
    }

    void FillRow(SceneObject row, int index)
    {
        foreach (var (place, cell) in row.Children.Index())
        {
            var flag = panelData.flagData[index].ElementAtOrDefault(place);
            cell.Active = flag?.flagCfg != null;
            if (flag?.flagCfg == null) continue;

            UIHelper.SetImage(cell.Get<Image>("Flag"), flag.flagCfg.DisplayKey, "Flag");
            cell.Child("HighLight").Active = flag.isSelect;
            cell.Child("Check").Active = flag.isOnw;
            cell.OnClick(() => Select(flag));
        }
    }

    void Select(FlagPopData chosen)
    {
        last = chosen;
        foreach (var flag in panelData.flagData.SelectMany(row => row)) flag?.isSelect = flag == chosen;
        loopListView.RefreshAllShownItem();
    }

    void Confirm()
    {
        var (chosen, confirmed) = (last, panelData.confirmCallBack);
        Close();
        if (chosen?.flagCfg != null) confirmed?.Invoke(chosen.flagCfg.Id);
    }
}
