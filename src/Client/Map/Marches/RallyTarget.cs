namespace UI;

/// <summary>How the target of a rally is shown: its name, level and picture.</summary>
/// <param name="Level">0 if the target has no level.</param>
/// <param name="Picture">Display key of an area's building; 0 for other targets.</param>
readonly record struct RallyTarget(string Name, int Level, int Picture = 0)
{
    /// <summary>While an area's building is still guarded by monsters, returns those instead.</summary>
    public static RallyTarget Of(Rally rally) => rally.TargetDetail switch
    {
        { NpcTroop: { } monsters } => Monsters(monsters.npcTroopID, monsters.Level),
        { CentralCity: { status: CentralCityStatusNpc, BuildingCfg: { NPCTroop: [var guards, var level] } area } } =>
            Monsters(guards, level) with { Picture = area.DisplayKey },
        { CentralCity.BuildingCfg: { } area } => new(LocalizationMgr.Get(area.Name), area.Level, area.DisplayKey),
        { ThroneCity.BuildingCfg: { } throne } => new(LocalizationMgr.Get(throne.Name), 0),
        { BuildingInfo.Cfg: { } fortress } => new(LocalizationMgr.Get(fortress.Name), fortress.Level),
        { PlayerTroop: not null } lineup => new(lineup.GetOwnerName(), 0),
        _ when rally.playerCity is { } city => new(city.name, city.cityLevel),
        _ => new("", 0),
    };

    /// <summary>Level and name on two lines.</summary>
    public string Title => Level > 0 ? $"LV.{Level}\n{Name}" : Name;

    static RallyTarget Monsters(int band, int level) => new(CH<CR8NpcTroopClass>.I(band)?.Name ?? "", level);
}
