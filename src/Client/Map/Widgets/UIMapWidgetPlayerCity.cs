using Skeln.Map;

namespace UI;

/// <summary>A city's level and its lord's name below it. Over the player's own floats a portrait that leads there.</summary>
public sealed class UIMapWidgetPlayerCity(Entity entity) : UIMapWidget(entity)
{
    /// <summary>How far a town reaches below its foot and above it. In units of the map.</summary>
    const float TownBelow = 2.6f, TownAbove = 3.4f;

    /// <summary>The same for the sign that stands for it when seen from afar. In pixels.</summary>
    const float SignBelow = 36, SignAbove = 62;

    /// <summary>The distance from the rim of the picture to the middle of the plate or the portrait, in pixels.</summary>
    const float PlateGap = 30, PortraitGap = 62;

    static readonly Dictionary<string, string> badges = new()
    {
        ["mine"] = "green",
        ["ally"] = "slate",
        ["leader"] = "plum",
        ["foe"] = "red",
        ["other"] = "tan",
    };

    /// <summary>Events after which the plate may say something else, though the city's record is the same.</summary>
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

        // While the city is being moved, the portrait would take the finger that drags it.
        portrait.Alive?.Active = !CityTeleportManager.I.IsProcessing;
        ShowFlag(info);
        UpdateThroneWarPositionIcon(info.PlayerCity?.kingWarOfficial ?? 0);

        // The id is that of an ally's troop. It stands behind the walls, so the map may not know it.
        plate.Child("lab_player_name/IconGrid/Garrison").Active = info.PlayerCity is { defTroopID: > 0 };
    }

    protected override void Arrange(float unit)
    {
        bool isSign = MapMgr.CurrentLod > EntityCity.FarthestNearLod;
        Lift(plate, -(isSign ? SignBelow : TownBelow * unit) - PlateGap);
        if (portrait != null) Lift(portrait, (isSign ? SignAbove : TownAbove * unit) + PortraitGap);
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

    /// <summary>Shows the flag of the lord's nation. The player's own follows the profile at once.</summary>
    void ShowFlag(EntityInfo info)
    {
        var flag = plate.Get<Image>("lab_player_name/sp_icon/flag");
        int nation = info.IsPlayerSelfOwned ? LPlayer.I.NationalFlag : info.owner?.nationalFlag ?? 0;
        var row = LSwitchMgr.I.IsFunctionOpen(SwitchConfig.NationFlag_CityHall) ? CH<CNationFlag>.I(nation) : null;
        flag.SceneObject.Active = row != null;
        if (row != null) UIHelper.SetImage(flag, row.DisplayKey, "Flag");
    }
}
