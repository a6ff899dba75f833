namespace cspb;

/// <summary>The current state of alliances' fortresses and flags.</summary>
public static class TerritoryBuildingExtensions
{
    extension(ITerritoryBuilding building)
    {
        /// <summary>Calculates how much of a building is finished or intact at this moment, based on the server's last record.</summary>
        public TerritoryProgress CalcProgress()
        {
            int maxDurability = building.Cfg?.Durability ?? 0;
            if (maxDurability <= 0) return default;

            double speed = building.speed != 0 ? Math.Abs(building.speed) : MetaConfig.Union_territory_base_build_spd;
            double change = speed * Math.Max(0, (GameTime.Time - building.lastTs) / 1000);
            double durability = building.state switch
            {
                FortStateNormal when building.IsPlanned => maxDurability - building.progress,
                FortStateBuilding => maxDurability - building.progress + change,
                FortStateRepairing => building.armor + change,
                FortStateBeAttacking => maxDurability - building.progress - change,
                _ => building.armor,
            };

            int value = (int)Math.Clamp(durability, 0, maxDurability);
            long left = building.IsPlanned
                ? (long)Math.Ceiling(building.progress / speed) * 1000
                : Math.Max(0, building.endTs - GameTime.Time);
            return new(value, (float)value / maxDurability, left);
        }

        /// <summary>The building's state as text.</summary>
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

        /// <summary>Caption of the button for sending troops: to build or to defend, depending on the building's state.</summary>
        public string SendButtonText =>
            LocalizationMgr.Get(building.buildTs > 0 ? "Union_territory_select_troop_defend" : "Union_territory_select_troop_build");

        /// <summary>Total power of the troops inside. Leaves out those that the server hasn't described to the client.</summary>
        public long GarrisonPower => building.troops.Sum(troop => LMapEntityManager.I.GetEntityInfo(troop)?.PlayerTroop?.combatPower ?? 0);
    }
}

/// <param name="Value">Current durability.</param>
/// <param name="Share">Current share of the full durability, from 0 to 1.</param>
/// <param name="Left">Milliseconds until the current work or attack ends. For a planned building, the time needed to build it.</param>
public readonly record struct TerritoryProgress(int Value, float Share, long Left);
