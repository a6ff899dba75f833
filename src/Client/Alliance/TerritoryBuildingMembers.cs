namespace cspb;

/// <summary>How the forts and flags of alliances stand at this moment.</summary>
public static class TerritoryBuildingMembers
{
    extension(ITerritoryBuilding building)
    {
        /// <summary>How far a building is, or how sound. It runs on between the server's records.</summary>
        public TerritoryProgress CalcProgress()
        {
            int whole = building.Cfg?.Durability ?? 0;
            if (whole <= 0) return default;

            double speed = building.speed != 0 ? Math.Abs(building.speed) : MetaConfig.Union_territory_base_build_spd;
            double change = speed * Math.Max(0, (GameTime.Time - building.lastTs) / 1000);
            double durability = building.state switch
            {
                FortStateNormal when building.IsPlanned => whole - building.progress,
                FortStateBuilding => whole - building.progress + change,
                FortStateRepairing => building.armor + change,
                FortStateBeAttacking => whole - building.progress - change,
                _ => building.armor,
            };

            int value = (int)Math.Clamp(durability, 0, whole);
            long left = building.IsPlanned
                ? (long)Math.Ceiling(building.progress / speed) * 1000
                : Math.Max(0, building.endTs - GameTime.Time);
            return new(value, (float)value / whole, left);
        }

        /// <summary>The same in words.</summary>
        public string GetState()
        {
            string? key = building.state switch
            {
                FortStateNormal when building.IsPlanned => "Union_territory_planned",
                FortStateNormal =>
                    building.armor < building.Cfg?.Durability ? "Union_territory_status_5" : "Union_territory_status_1",
                FortStateBuilding => "Union_territory_status_6",
                FortStateRepairing => "Union_territory_status_3",
                FortStateBeAttacking => "Union_territory_status_4",
                _ => null,
            };
            return key == null ? "" : LocalizationMgr.Get(key);
        }

        /// <summary>What members are sent there for now, as the caption of a button: to build or to defend.</summary>
        public string OrderText =>
            LocalizationMgr.Get(building.buildTs > 0 ? "Union_territory_select_troop_defend" : "Union_territory_select_troop_build");

        /// <summary>The power of those inside whom the map shows.</summary>
        public long PowerInside => building.troops.Sum(troop => LMapEntityManager.I.GetEntityInfo(troop)?.PlayerTroop?.combatPower ?? 0);
    }
}

/// <param name="Value">How much of the building's durability there is.</param>
/// <param name="Share">The same as a part of the whole, from 0 to 1.</param>
/// <param name="Left">In milliseconds, until what is in progress ends.</param>
public readonly record struct TerritoryProgress(int Value, float Share, long Left);
