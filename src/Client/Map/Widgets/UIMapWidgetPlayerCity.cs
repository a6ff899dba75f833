using Skeln.Map;

namespace UI;

/// <summary>Level and owner's name below a city. The player's own also has a portrait above it, which moves the camera there.</summary>
public sealed class UIMapWidgetPlayerCity(Entity entity) : UIMapWidget(entity)
{
    /// <summary>How far a town reaches below its foot and above it. In units of the map.</summary>
    const float TownBottom = 2.6f, TownTop = 3.4f;

    /// <summary>The same for the icon that replaces the city when the camera is high, in pixels.</summary>
    const float SignBottom = 36, SignTop = 62;

    /// <summary>Distance between the city and the centre of the plate or portrait, in pixels.</summary>
    const float PlateGap = 30, PortraitGap = 62;

    static readonly Dictionary<string, string> badges = new()
    {
        ["mine"] = "green",
        ["ally"] = "slate",
        ["leader"] = "plum",
        ["foe"] = "red",
        ["other"] = "tan",
    };

    /// <summary>Events that can change the widget although the city's record remains the same.</summary>
    static readonly TEventType[] changes =
    [
        TEventType.AllianceJoining, TEventType.AllianceExitSuccess, TEventType.GameLevelChange, TEventType.MainCitySkillLevelUp,
        TEventType.UpdateAllTechList, TEventType.PlayerChangeNationalFlag, TEventType.PlayerChangeAvatar, TEventType.CityTeleportStep,
    ];

    SceneObject plate = null!;
    SceneObject? portrait;

    protected override void OnLoaded()
    {
        plate = CreateElement("NameLevel").Child("sp_bk");
        if (RefEntity.EntityInfo is { IsPlayerSelfOwned: true }) AddPortrait();

        foreach (var change in changes) EventMgr.RegisterEvent(change, Refresh, this);
    }

    protected override void DoRefresh(EntityInfo info)
    {
        int level = info.IsPlayerSelfOwned ? LPlayer.I.GetMainCityLevel() : info.PlayerCity?.level ?? 0;
        plate.Get<Text>("lab_player_name").Value = UIMapWidgetHelper.GetNameColorText(info);
        plate.Get<Text>("lab_player_name/sp_icon/lab_level").Value = $"{level}";
        Theme.Recolor(plate.Get<Image>("lab_player_name/sp_icon"), badges[MapOwner.Of(info)]);

        // Otherwise the portrait would catch the touches for dragging the city.
        portrait.Alive?.Active = !CityTeleportManager.I.IsProcessing;
        ShowFlag(info);
        UpdateThroneWarPositionIcon(info.PlayerCity?.kingWarOfficial ?? 0);

        // This is the id of an ally's troop. It stays inside the city, so there may be no record of it.
        plate.Child("lab_player_name/IconGrid/Garrison").Active = info.PlayerCity is { defTroopID: > 0 };
    }

    protected override void Arrange(float unit)
    {
        bool isSign = MapMgr.CurrentLod > EntityCity.MaxNearLod;
        SetVerticalOffset(plate, -(isSign ? SignBottom : TownBottom * unit) - PlateGap);
        if (portrait != null) SetVerticalOffset(portrait, (isSign ? SignTop : TownTop * unit) + PortraitGap);
    }

    void AddPortrait()
    {
        portrait = CreateElement("PlayerAvatar").Child("Root");
        portrait.Child("Head_q5").GetOrAdd<SelfHeadIconCompent>();
        portrait.OnClick(() => RMap.FlyTo(LPlayer.I.GetMainCityPosition()));
    }

    void UpdateThroneWarPositionIcon(int office)
    {
        var icon = plate.Get<Image>("lab_player_name/IconGrid/ThroneIcon");
        icon.SceneObject.Active = office > 0;
        if (office > 0) LThroneWar.I.UpdatePositionIcon(icon, office);
    }

    /// <summary>Shows the flag of the owner's nation. For the player's own city, it comes from their profile.</summary>
    void ShowFlag(EntityInfo info)
    {
        var flag = plate.Get<Image>("lab_player_name/sp_icon/flag");
        int nation = info.IsPlayerSelfOwned ? LPlayer.I.NationalFlag : info.owner?.nationalFlag ?? 0;
        var row = LSwitchMgr.I.IsFunctionOpen(SwitchConfig.NationFlag_CityHall) ? CH<CNationFlag>.I(nation) : null;
        flag.SceneObject.Active = row != null;
        if (row != null) UIHelper.SetImage(flag, row.DisplayKey, "Flag");
    }
}
