namespace UI;

/// <summary>Shared by the windows about an area's building: its guards, and the actions to visit it, attack it or start a rally.</summary>
static class WarBuildingView
{
    /// <summary>Guards without a recorded power are at full strength.</summary>
    public static (string Name, int Level, int Power, int FullPower) GuardsOf(CentralCityInfo building, CUnionWarBuilding row)
    {
        int kind = row.NPCTroop[0];
        int level = row.NPCTroop[1];
        int full = TableSet.Current.MonsterPower(kind, level);
        int power = building.power > 0 ? (int)building.power : full;
        return (CH<CR8NpcTroopClass>.I(kind)?.Name ?? "", level, power, full);
    }

    /// <summary>
    /// Moves the camera to the building if the paper map is open or the client doesn't have the building's data. Returns true in that case.
    /// </summary>
    public static bool AutoLookTarget(CentralCityInfo building)
    {
        bool isInSight = !WndMgr.IsUIShow<UIAllianceWarArea>() && LMapEntityManager.I.Contains(building.entityID);
        if (!isInSight) GoToBuilding(building);
        return !isInSight;
    }

    public static void GoToBuilding(CentralCityInfo building) => RMap.JumpToEntity(building.Pos.X, building.Pos.Y);

    public static void Attack(CentralCityInfo building) =>
        ShieldWarning.If(building.BuildingMarchAct == MarchActAttack, () => Send(building));

    /// <param name="close">Closes the building's window after the reason has been shown.</param>
    public static Reason? ReasonNotToAttack(CentralCityInfo building, Action close) =>
        LAllianceWar.ReasonAgainst(building) is { } reason ? new(reason, close) : null;

    /// <summary>
    /// A player without an alliance is only refused while rallies are locked. Otherwise, they are sent to join one instead.
    /// </summary>
    public static string? ReasonNotToRally(CentralCityInfo building) =>
        MenuOepnUtils.RallyLockReason ?? (LPlayer.I.IsPlayerInUnion() ? LAllianceWar.ReasonAgainst(building) : null);

    public static void Rally(CentralCityInfo building) => RallyOrders.Start(building.entityID, building.power);

    public static void Send(CentralCityInfo building) =>
        MarchOrders.Give(new MarchArgs { targetId = building.entityID, act = building.BuildingMarchAct });

    public static void Share(CentralCityInfo building)
    {
        if (building.BuildingCfg is not { } row) return;

        string text = LocalizationMgr.Format("Share_chatdes_1", row.Level, LocalizationMgr.Get(row.Name));
        UIChatHelper.ShareCoordinateToAllianceChannel(row.Name, row.Level, ShareDataTypeEnum.Gather, text, building.Pos.X, building.Pos.Y);
    }
}
