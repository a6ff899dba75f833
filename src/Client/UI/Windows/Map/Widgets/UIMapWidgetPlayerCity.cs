using Skeln.Map;

namespace UI;

/// <summary>A city's level and its lord's name below it. Over the player's own floats a portrait that leads there.</summary>
public sealed class UIMapWidgetPlayerCity(Entity entity) : UIMapWidget(entity)
{
    /// <summary>How far the plate hangs below the foot: from afar, and for each unit of what the town covers.</summary>
    const float FarDrop = 44, NearGap = 26;

    static readonly Dictionary<string, string> badges = new() { ["mine"] = "green", ["ally"] = "slate", ["leader"] = "plum", ["foe"] = "red", ["other"] = "tan" };

    SceneObject plate = null!;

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

    void Listen(TEventType type) => EventMgr.RegisterEvent(type, Refresh, this);

    void AddPortrait()
    {
        var pin = CreateElement("PlayerAvatar");
        pin.Child("Root/Head_q5").GetOrAdd<SelfHeadIconCompent>();
        pin.Child("Root").OnClick(FlyHome);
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
