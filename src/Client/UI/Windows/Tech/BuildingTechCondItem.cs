namespace UI;

/// <summary>One thing that a research needs, and whether the player has it.</summary>
public sealed class BuildingTechCondItem : UIGridItem
{
    public CommonItem Item;
    public SceneObject ObjLevel, ObjTech, ObjSatisfy, ObjDissatisfy, ObjBtnJumpTo;
    public Text LabLevel, LabTechLevel;
    public Image ImgTechIcon;

    int techTypeID;

    public enum Kind { Cost = 1, Stage, Tech }

    public override void InitData(object? data)
    {
        if (data is not Data condition) return;

        Item.SceneObject.Active = condition.TypeID == Kind.Cost;
        ObjLevel.Active = condition.TypeID == Kind.Stage;
        ObjTech.Active = condition.TypeID == Kind.Tech;
        bool isMet = condition.TypeID switch
        {
            Kind.Cost => ShowCost(condition.ItemData),
            Kind.Stage => ShowStage(condition.Value),
            _ => ShowTech(condition.ID),
        };
        ObjSatisfy.Active = isMet;
        ObjDissatisfy.Active = !isMet && !ObjTech.Active;
        ObjBtnJumpTo.Active = !isMet && ObjTech.Active;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        ObjLevel.OnClick(TaskUtils.ShowChapter);
        ObjTech.OnClick(OnClickTech);
        ObjBtnJumpTo.OnClick(OnClickTech);
    }

    /// <summary>Writes a condition in the colour of its state, which it passes on.</summary>
    static bool Judge(Text label, string text, bool isMet)
    {
        label.Value = UIHelper.Colored(text, isMet ? "good" : "bad");
        return isMet;
    }

    /// <summary>Shows a price. Its cell offers a way to more as long as the player has too little.</summary>
    bool ShowCost(CommonItem.ItemData? cost)
    {
        Item.@async = false;
        Item.InitData(cost);
        return Item.addGo.Alive?.Active != true;
    }

    bool ShowStage(int stage) =>
        Judge(LabLevel, LocalizationMgr.Format("Build_Seat_Desc_4", stage), LevelGameData.I.CurrGameLevel >= stage);

    bool ShowTech(int rowId)
    {
        var needed = TableSet.Current.Get<CR8Tech>(rowId);
        techTypeID = needed.Type;
        UIHelper.SetImage(ImgTechIcon, needed.Icon, Research.IconFolder);
        return Judge(LabTechLevel, LocalizationMgr.Format("Build_Seat_Desc_3", needed.Level), TechPanel.isActiveById(rowId));
    }

    void OnClickTech() => Research.Of(techTypeID).OpenLevelUp();

    /// <param name="ID">The row of a technology's level.</param>
    /// <param name="Value">A stage.</param>
    public sealed record Data(Kind TypeID, int ID = 0, int Value = 0, CommonItem.ItemData? ItemData = null);
}
