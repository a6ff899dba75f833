namespace UI;

/// <summary>The developer console: a floating button, and the panel that it opens.</summary>
public sealed class UIGmWindow : SpecialSortingUI
{
    /// <summary>Properties with lower ids belong to the engine and aren't buffs.</summary>
    const int FirstBuffProperty = 101;

    [PopupField("BtnShow")] SceneObject showButton;
    [PopupField("Root")] SceneObject goRoot;
    [PopupField("Root/GMScroll/ScrollView")] ExpandCircularScrollView catalogue;
    [PopupField("Root/TxtCmd/EditCmd")] InputField editCmd;
    [PopupField("Root/Content/Quick")] SkelnLoopListView quick;
    [PopupField("Root/Content/Property")] SkelnLoopListView properties;

    OrderedDictionary<string, List<GMGameData.GMItem>> gmData = [];

    public override string assetPath => "Public/GM/UIGmWindow";
    public override EPopPanelType PopPanelType => EPopPanelType.PopupNoMask;
    public override ESortingOrder SortingOrder => (ESortingOrder)30010;
    public override int SortingLayer => CustomSortingLayer.Dialog;
    public override bool UseDefaultUIRoot => false;
    public override bool MissIfPop => true;
    public override WindowTraits Traits => WindowTraits.StaysUp;

    protected override void OnInit() => mSortingOrder = (int)SortingOrder;

    protected override void OnLoad()
    {
        showButton.OnClick(Open);
        goRoot.Child("BtnClose").OnClick(() => ShowPanel(false));
        goRoot.Child("TxtCmd/BtnRun").OnClick(() => GMGameData.RunLine(editCmd.Value));
        goRoot.Child("Tabs/Quick").OnClick(ShowQuickCommands);
        goRoot.Child("Tabs/Property").OnClick(ShowProperties);
        goRoot.Get<Toggle>("Content/Log/Formula").Changed += on => FormulaCalculate.mIsShowLog = on;
        goRoot.Get<Toggle>("Content/Log/Network").Changed += on => GMTool.isOpenNetMsgInfo = on;
    }

    void Open()
    {
        ShowPanel(true);
        catalogue.Init(FillEntry, (_, _, group, entry) => Run(Entry(group, entry)));
        ShowCatalogue();
    }

    void ShowPanel(bool shown)
    {
        goRoot.Active = shown;
        showButton.Active = !shown;
    }

    /// <summary>Lists the commands. Called again after a click on one, since it may have changed a value shown in a title.</summary>
    void ShowCatalogue()
    {
        gmData = GMGameData.I.gmInfo;
        catalogue.ShowList(string.Join('|', gmData.Values.Select(group => group.Count)));
    }

    void FillEntry(SceneObject header, SceneObject? cell, int group, int entry)
    {
        header.Get<Text>("Text1").Value = gmData.GetAt(group - 1).Key;
        cell.Alive?.Get<Text>("Text1").Value = Entry(group, entry).title;
    }

    GMGameData.GMItem Entry(int group, int entry) => gmData.GetAt(group - 1).Value[entry - 1];

    void Run(GMGameData.GMItem command)
    {
        command.callBack();
        ShowCatalogue();
        ShowPanel(!command.OpensWindow);
    }

    void ShowQuickCommands()
    {
        var rows = gmData.Values.SelectMany(group => group).Where(command => command.IsQuick).Chunk(2).ToList();
        quick.SetRows(rows, (row, commands) =>
        {
            foreach (var (column, button) in row.Children.Index())
            {
                var command = commands.ElementAtOrDefault(column);
                button.Active = command != null;
                button.Get<Text>("Text1").Value = command?.title ?? "";
                button.OnClick(() => Run(command!));
            }
        });
    }

    void ShowProperties()
    {
        var buffs = LPlayer.I.getBuffAttribute().getPropertyList().Values.Where(property => property.getId() >= FirstBuffProperty).ToList();
        properties.SetRows(
            buffs, (row, buff) => row.Get<Text>("Text1").Value = $"{buff.getId()}[{buff.getName()}] = {buff.getValue()}");
    }
}
