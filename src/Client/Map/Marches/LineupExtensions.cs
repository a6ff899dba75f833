namespace cspb;

/// <summary>Extends the player's line-ups with their state on the map.</summary>
public static class LineupExtensions
{
    extension(Lineup lineup)
    {
        /// <summary>The line-up's troop, or the rally that it is part of. Null while it is in the city.</summary>
        public EntityInfo? TroopOnMap
        {
            get
            {
                var own = LMapEntityPlayerTroop.I?.GetPlayerSelfTroop().Values.LastOrDefault(IsSameLineup);
                if (own != null) return own;

                var rallies = LMapEntityManager.I.GetEntityModule(MapUnitRallyTroop) as LMapEntityRallyTroop;
                return rallies?.PlayerRelatedRallyTroops.Select(LMapEntityManager.I.GetEntityInfo)
                    .FirstOrDefault(rally => IsSameLineup(rally?.RallyTroop?.PlayerSelfTroop));

                bool IsSameLineup(EntityInfo? troop) => troop?.PlayerTroop?.lineupID == lineup.id;
            }
        }

        /// <summary>
        /// Whether the line-up is attacking another alliance's building, which the server also reports as reinforcing. Not if it is taking
        /// an area or the throne, because then it has already won the fight and is holding the place.
        /// </summary>
        public bool IsInForeignBuilding
        {
            get
            {
                if (lineup.Stay is not { } stay) return false;

                var land = LAllianceTerritoryBuilding.I;
                return stay.typ switch
                {
                    MapUnitFort => land.TryGetFortInfoById(stay.ID) == null,
                    MapUnitFlag => land.TryGetFlagInfoById(stay.ID) == null,
                    MapUnitCentralCity => FindArea(stay.ID) is { IsDefendedByUs: false },
                    MapUnitThroneCity => ThroneWarGameData.I.ThroneWarCityInfo is { IsDefendedByUs: false },
                    _ => false,
                };
            }
        }

        /// <summary>Whether the line-up is staying in an area's building or at the throne.</summary>
        public bool IsInContestedArea => lineup.Stay is { typ: MapUnitCentralCity or MapUnitThroneCity };

        /// <summary>The building in which the line-up is staying.</summary>
        DefendInfo? Stay => lineup.state == (int)LineupStateReinforce ? lineup.TroopOnMap?.PlayerTroop?.defend : null;

        /// <summary>Opens the map and moves the camera to the troop. Does nothing if the line-up is in the city.</summary>
        public void ShowOnMap()
        {
            if (lineup.TroopOnMap is { } troop)
                MainTabs.GoTo(WORLD, leaving: PopupManager.I.ClearAllDeepUI, then: () => FlyTo(troop));
        }
    }

    static CentralCityInfo? FindArea(long entityId) =>
        AllianceGameData.I.AllianceWarData.All.FirstOrDefault(area => area.entityID == entityId);

    static void FlyTo(EntityInfo troop)
    {
        var place = troop.CurrentPosition;
        RMap.JumpToEntity(place.X, place.Z, Choose);

        void Choose()
        {
            EventMgr.FireEvent(TEventType.CameraStopFollow);
            if (troop.RallyTroop == null) RMapEntityManager.I.GetEntity(troop.ID)?.Select(false);
        }
    }
}
