namespace UI;

/// <summary>Template references of the city windows.</summary>
public sealed class UIPlayerSelfCityPopup : Component
{
    public Text TextFight, TextName, TextLevel;
    public Image ImgCountry;
    public Slider Progress;
    public SceneObject GoLines, BtnAdd, BtnEnter;
}

/// <summary>A city on the map, with its owner, its power and the possible actions.</summary>
public abstract class UICityPopup : UIPopMovingBase
{
    protected const string Detail = "centre_other/animation/ContentDetail/";
    protected const string Buttons = Detail + "Button/Button/";
    protected const string Corner = Detail + "RightTopBtns/";

    /// <summary>Names of the button groups. Which one is shown depends on the player's relationship to the city.</summary>
    protected const string ForAllies = "Cont0", ForStrangers = "Cont1", ForOwner = "Cont2";

    [PopupField("")] protected UIPlayerSelfCityPopup header;
    [PopupField(Detail + "BG/TitleBar/Title")] protected Text title;
    [PopupField(Detail + "Info/HeadIcon/Head_q5")] protected SceneObject head;
    [PopupField(Detail + "Info/TxtName")] protected Text ownerName;
    [PopupField(Detail + "Info/Grid/List1")] SceneObject levelLine;
    [PopupText(Detail + "Info/Grid/List2/TxtName", "Castle_Info_Location")] protected Text placeCaption;
    [PopupField(Detail + "Info/Grid/List3")] SceneObject allianceLine;
    [PopupField(Detail + "Info/BGCoordinate/TxtCoordinate")] protected Text coordinates;
    [PopupField(Detail + "Grid")] SceneObject troopItemRoot;

    AllianceShare? share;
    EntityCity? marked;

    public override string assetPath => "Map/ui4104MyCity_New";

    protected MapCityInfo? City => Entity?.PlayerCity;

    private protected GarrisonGrid Garrison => new(troopItemRoot);

    protected abstract string OwnerName { get; }
    protected abstract string AllianceName { get; }
    protected abstract int Level { get; }

    /// <summary>Current and maximum points of the walls.</summary>
    protected abstract (int Now, int Most) Walls { get; }

    protected override void OnLoad()
    {
        sceneObject!.Child(Detail + "BG/TitleBar/CloseBtn").OnClick(CloseSelf);
        levelLine.Get<Text>("TxtName").Value = LocalizationMgr.Get("Quest_Name_PassLevel");
        allianceLine.Get<Text>("TxtName").Value = LocalizationMgr.Get("UI_Button_Alliance");
        share = new(() => EntityId, Share, CloseSelf);
    }

    protected override void OnShown()
    {
        troopItemRoot.Active = false;
        Mark(RMapEntityManager.I.GetEntity(EntityId) as EntityCity);
        if (Entity != null)
            Refresh();
        else
            CloseSelf();
    }

    protected override void OnHidden(bool isClearAll) => Mark(null);

    public override void Refresh()
    {
        if (Entity is not { } city) return;

        header.TextLevel.Value = LocalizationMgr.Format("ui_soldier_text_level", Level);
        levelLine.Get<Text>("TxtNum").Value = $"{Level}";
        allianceLine.Get<Text>("TxtNum").Value = UIHelper.PlainName(AllianceName);
        coordinates.Value = $"x:{(int)city.Position.X} y:{(int)city.Position.Z}";
        ownerName.Value = UIHelper.PlainName(OwnerName);
        UIHelper.SetNation(header.ImgCountry, city.owner?.nationalFlag ?? 0);

        var (now, max) = Walls;
        WallBar.DrawDividers(header.GoLines, max);
        header.Progress.Max = max;
        header.Progress.Value = now;
    }

    protected void BindShare(string button) => share!.Bind(sceneObject!.Child(Corner + button));

    protected void ShowGroup(string shown)
    {
        foreach (string group in (ReadOnlySpan<string>)[ForAllies, ForStrangers, ForOwner])
            sceneObject!.Child(Buttons + group).Active = group == shown;
    }

    [PopupEvent(TEventType.ChatGetAllUnionCustomRooms)]
    void OnRoomsReceived() => share?.OnRoomsReceived();

    void Mark(EntityCity? city)
    {
        marked?.ShowSelected(false);
        marked = city;
        marked?.ShowSelected(true);
    }

    void Share()
    {
        if (Entity is not { } city) return;

        string text = LocalizationMgr.Format("Share_chatdes_1", Level, OwnerName);
        var (x, _, z) = Formula.WorldToSharePosition(city.Position);
        UIChatHelper.ShareCoordinateToAllianceChannel(OwnerName, Level, ShareDataTypeEnum.PlayerCastle, text, x, z);
    }
}
