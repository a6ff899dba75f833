namespace UI;

/// <summary>A research requirement, and whether the player meets it.</summary>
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

        bool isMet = IsMet(condition);
        bool isTech = condition.TypeID == Kind.Tech;
        Item.SceneObject.Active = condition.TypeID == Kind.Cost;
        ObjLevel.Active = condition.TypeID == Kind.Stage;
        ObjTech.Active = isTech;
        ObjSatisfy.Active = isMet;
        ObjDissatisfy.Active = !isMet && !isTech;
        ObjBtnJumpTo.Active = !isMet && isTech;
        switch (condition.TypeID)
        {
            case Kind.Cost: ShowCost(condition.ItemData); break;
            case Kind.Stage: ShowStage(condition.Value, isMet); break;
            default: ShowTech(condition.ID, isMet); break;
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        ObjLevel.OnClick(TaskUtils.ShowChapter);
        ObjTech.OnClick(OnClickTech);
        ObjBtnJumpTo.OnClick(OnClickTech);
    }

    static bool IsMet(Data condition) => condition.TypeID switch
    {
        Kind.Cost => PlayerAssetsMgr.I.HaveAssets([condition.ItemData!]) == "",
        Kind.Stage => LevelGameData.I.CurrGameLevel >= condition.Value,
        _ => TechPanel.isActiveById(condition.ID),
    };

    static string Colored(string text, bool isMet) => UIHelper.Colored(text, isMet ? "good" : "bad");

    void ShowCost(CommonItem.ItemData? cost)
    {
        Item.@async = false;
        Item.InitData(cost);
    }

    void ShowStage(int stage, bool isMet) =>
        LabLevel.Value = Colored(LocalizationMgr.Format("Build_Seat_Desc_4", stage), isMet);

    void ShowTech(int rowId, bool isMet)
    {
        var needed = TableSet.Current.Get<CR8Tech>(rowId);
        techTypeID = needed.Type;
        UIHelper.SetImage(ImgTechIcon, needed.Icon, Research.IconFolder);
        LabTechLevel.Value = Colored(LocalizationMgr.Format("Build_Seat_Desc_3", needed.Level), isMet);
    }

    void OnClickTech() => Research.Of(techTypeID).OpenLevelUp();

    /// <param name="ID">Row id of a technology's level.</param>
    /// <param name="Value">Number of a stage.</param>
    public sealed record Data(Kind TypeID, int ID = 0, int Value = 0, CommonItem.ItemData? ItemData = null);
}
