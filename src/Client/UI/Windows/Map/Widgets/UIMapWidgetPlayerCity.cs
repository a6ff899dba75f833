using Skeln.Map;

namespace UI;

/// <summary>A city's level and its lord's name below it. Over the player's own floats a portrait that leads there.</summary>
public sealed class UIMapWidgetPlayerCity(Entity entity) : UIMapWidget(entity)
{
    /// <summary>How far a town reaches below its foot and above it, in units; and its sign, in pixels.</summary>
    const float TownBelow = 2.6f, TownAbove = 3.4f, SignBelow = 36, SignAbove = 62;

    /// <summary>From the rim of the picture to the middle of the plate or the portrait, in pixels.</summary>
    const float PlateGap = 30, PortraitGap = 62;

    static readonly Dictionary<string, string> badges = new() { ["mine"] = "green", ["ally"] = "slate", ["leader"] = "plum", ["foe"] = "red", ["other"] = "tan" };

    SceneObject plate = null!;
    SceneObject? portrait;

    protected override void OnLoaded()
    {
        plate = CreateElement("NameLevel").Child("sp_bk");
        if (RefEntity.EntityInfo is { IsPlayerSelfOwned: true }) AddPortrait();

        Listen(TEventType.AllianceJoining);
        Listen(TEventType.AllianceExitSuccess);
        Listen(TEventType.GameLevelChange);
    }

    protected override void DoRefresh(EntityInfo info)
    {
        int level = info.IsPlayerSelfOwned ? LPlayer.I.GetMainCityLevel() : info.PlayerCity?.level ?? 0;
        plate.Get<Text>("lab_player_name").Value = UIMapWidgetHelper.GetNameColorText(info);
        plate.Get<Text>("lab_player_name/sp_icon/lab_level").Value = $"{level}";
        Theme.Recolor(plate.Get<Image>("lab_player_name/sp_icon"), badges[MapOwner.Of(info)]);
        ShowOffice(info.PlayerCity?.kingWarOfficial ?? 0);

        var garrison = LMapEntityManager.I.GetEntityInfo(info.PlayerCity?.defTroopID ?? 0)?.RallyTroop;
        plate.Child("lab_player_name/IconGrid/Garrison").Active = garrison?.IsOtherAssistance(info.ID) == true;
    }

    protected override void Arrange(float unit)
    {
        bool isSign = MapMgr.CurrentLod > EntityCity.FarthestNearLod;
        Lift(plate, -(isSign ? SignBelow : TownBelow * unit) - PlateGap);
        if (portrait != null) Lift(portrait, (isSign ? SignAbove : TownAbove * unit) + PortraitGap);
    }

    static void Lift(SceneObject node, float height) => node.RectTransform.AnchoredPosition = new(node.RectTransform.AnchoredPosition.X, height);

    void Listen(TEventType type) => EventMgr.RegisterEvent(type, Refresh, this);

    void AddPortrait()
    {
        portrait = CreateElement("PlayerAvatar").Child("Root");
        portrait.Child("Head_q5").GetOrAdd<SelfHeadIconCompent>();
        portrait.OnClick(FlyHome);
    }

    void ShowOffice(int office)
    {
        var icon = plate.Get<Image>("lab_player_name/IconGrid/ThroneIcon");
        icon.SceneObject.Active = office > 0;
    }

    static void FlyHome()
    {
        var city = LPlayer.I.GetMainCityPosition();
        RMap.JumpIntoTargetPosition(city.X, city.Z, null, forceMoving: false);
    }
}

/// <summary>The level of a place to gather.</summary>
public sealed class UIMapWidgetNpcGather(Entity entity) : UIMapWidget(entity)
{
    Text level = null!;

    protected override void OnLoaded() => level = CreateElement("Level").Get<Text>("sp_level/lab_level");

    protected override void DoRefresh(EntityInfo info) => level.Value = $"{info.NpcGather?.Level}";
}

/// <summary>What the player has called a saved place.</summary>
public sealed class UIMapWidgetCoordsFav(Entity entity) : UIMapWidget(entity)
{
    Text words = null!;

    protected override void OnLoaded() => words = CreateElement("CoordsFav").Get<Text>("sp_level/lab_level");

    protected override void DoRefresh(EntityInfo info) => words.Value = info.CoordsFav?.desc ?? "";
}
