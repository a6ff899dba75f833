namespace UI;

/// <summary>A troop in the list, with its leader, its current activity and the remaining time.</summary>
public sealed class UITroopItem : UIWidgetBase
{
    static readonly string[] signs = ["Gather", "Plunder", "Fight", "Return", "Run", "Camp", "RallyFight", "RallyGather", "RallyReinforce"];

    [PopupField("Cont/HeroItem")] SceneObject hero;
    [PopupField("Cont/TroopStatus")] SceneObject status;
    [PopupField("Cont/TxtNum")] Text time;

    public UITroopItem(SceneObject root) : base(root) => root.OnClick(OnTroopItemClick);

    public long TroopId { get; private set; }

    EntityInfo? Info => LMapEntityManager.I.GetEntityInfo(TroopId);

    public void Show(long troopId)
    {
        TroopId = troopId;
        rootObj.Active = troopId != 0;
        var troop = Info?.PlayerTroop ?? Info?.RallyTroop?.PlayerSelfTroop?.PlayerTroop;
        if (troop?.heros is [var leader, ..]) UIHeroNewUtils.SetHeroItemData(hero, leader.cfgID);
        Refresh();
    }

    public void Refresh()
    {
        if (Info is not { } info) return;

        var (sign, end) = StateOf(info);
        foreach (string one in signs) status.Child(one).Active = one == sign;

        long left = end - GameTime.Time;
        string text = left > 0 ? UIHelper.GetFormatTime(left) : StatusTextFor(sign, info);
        time.SceneObject.Parent!.Active = text != "";
        time.Value = text;
    }

    /// <summary>Text for activities without a known end.</summary>
    static string StatusTextFor(string sign, EntityInfo info)
    {
        if (sign == "Plunder") return LocalizationMgr.Get("Union_War_Defending");
        return info.RallyTroop != null ? LocalizationMgr.Get("Rally_Status_Text") : "";
    }

    /// <summary>Returns the icon for the troop's activity, and when that ends; 0 if the end isn't known.</summary>
    static (string Sign, long End) StateOf(EntityInfo info) => info switch
    {
        { RallyTroop: not null } => RallyStateOf(info),
        { PlayerTroop.IsStationed: true } => ("Camp", 0),
        { PlayerTroop: { IsGathering: true } troop } => ("Gather", troop.gather.endTs),
        _ when info.IsInBattle() => ("Fight", 0),
        { PlayerTroop: { IsDefended: true } troop } => DefenderStateOf(info.ID, troop),
        { IsMoving: true } => MarchStateOf(info),
        _ => ("Camp", 0),
    };

    static (string Sign, long End) MarchStateOf(EntityInfo info) =>
        (ConfigTroopMarch.IsMarchingReturn(info.position.move.marchTypeId) ? "Return" : "Run", info.MoveEndTime);

    static (string Sign, long End) RallyStateOf(EntityInfo info)
    {
        if (info.IsMoving) return MarchStateOf(info);

        bool isFighting = RallyGameData.I.GetRallyInfo(info.ID)?.rallyState == RallyStateBattling;
        return (isFighting ? "RallyFight" : "RallyGather", 0);
    }

    /// <summary>
    /// Activity of a troop that defends something. In an area or at the throne, it waits until its alliance owns the building, and then
    /// gathers or defends.
    /// </summary>
    static (string Sign, long End) DefenderStateOf(long id, TroopInfo troop)
    {
        var defended = LMapEntityManager.I.GetEntityInfo(troop.defend.ID);
        return defended switch
        {
            { CentralCity: { IsSelfAllianceOccupying: true } city } => ("Camp", EndTimeOf(city.SurplusOccupyTime)),
            { CentralCity: { } city } when city.GetTroopInfoFromId(id, out _)?.endTime is { } end && end > GameTime.Time => ("Gather", end),
            { ThroneCity: { IsSelfAllianceOccupying: true } throne } => ("Camp", EndTimeOf(throne.SurplusOccupyTime)),
            { CentralCity: not null } or { ThroneCity: not null } => ("Plunder", 0),
            { IsMoving: true } => MarchStateOf(defended),
            _ => ("RallyReinforce", 0),
        };
    }

    static long EndTimeOf(long left) => left > 0 ? GameTime.Time + left : 0;

    void OnTroopItemClick()
    {
        if (Info is { } info) RMap.FlyToTroop(info);
    }
}
