namespace cspb;

/// <summary>Where a line-up of the player's is on the map.</summary>
public static class LineupMembers
{
    extension(Lineup lineup)
    {
        /// <summary>The troop that it leads, or the rally that the troop has joined.</summary>
        public EntityInfo? TroopOnMap
        {
            get
            {
                var own = LMapEntityPlayerTroop.I?.GetPlayerSelfTroop().Values.LastOrDefault(IsIt);
                if (own != null) return own;

                var rallies = LMapEntityManager.I.GetEntityModule(MapUnitRallyTroop) as LMapEntityRallyTroop;
                return rallies?.PlayerRelatedRallyTroops.Select(LMapEntityManager.I.GetEntityInfo)
                    .FirstOrDefault(rally => IsIt(rally?.RallyTroop?.PlayerSelfTroop));

                bool IsIt(EntityInfo? troop) => troop?.PlayerTroop?.lineupID == lineup.id;
            }
        }

        /// <summary>
        /// Whether the line-up attacks a building of others. The server calls that reinforcing, too. Whoever is taking an area or the
        /// throne has won its fight and holds the place.
        /// </summary>
        public bool IsInOthersBuilding
        {
            get
            {
                if (lineup.Stay is not { } stay) return false;

                var land = LAllianceTerritoryBuilding.I;
                return stay.typ switch
                {
                    MapUnitFort => land.TryGetFortInfoById(stay.ID) == null,
                    MapUnitFlag => land.TryGetFlagInfoById(stay.ID) == null,
                    MapUnitCentralCity => AreaWith(stay.ID) is { IsDefendedByUs: false },
                    MapUnitThroneCity => ThroneWarGameData.I.ThroneWarCityInfo is { IsDefendedByUs: false },
                    _ => false,
                };
            }
        }

        /// <summary>Whether it stays in an area or the throne, where it needs no ally.</summary>
        public bool IsInContestedPlace => lineup.Stay is { typ: MapUnitCentralCity or MapUnitThroneCity };

        /// <summary>The building in which it stays.</summary>
        DefendInfo? Stay => lineup.state == (int)LineupStateReinforce ? lineup.TroopOnMap?.PlayerTroop?.defend : null;

        /// <summary>Opens the map and flies to the troop. One that stands at home has none, and then nothing happens.</summary>
        public void ShowOnMap()
        {
            if (lineup.TroopOnMap is { } troop)
                MainTabs.GoTo(WORLD, leaving: PopupManager.I.ClearAllDeepUI, then: () => FlyTo(troop));
        }
    }

    static CentralCityInfo? AreaWith(long entityId) =>
        AllianceGameData.I.AllianceWarData.All.FirstOrDefault(area => area.entityID == entityId);

    static void FlyTo(EntityInfo troop)
    {
        var place = troop.CurrentPosition;
        RMap.JumpToThing(place.X, place.Z, Choose);

        void Choose()
        {
            EventMgr.FireEvent(TEventType.CameraStopFollow);
            if (troop.RallyTroop == null) RMapEntityManager.I.GetEntity(troop.ID)?.Select(false);
        }
    }
}
